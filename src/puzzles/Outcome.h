#pragma once

// What the rules of a puzzle say to the state that it is in.
enum class Outcome { Open, Won, Lost };
