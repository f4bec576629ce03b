#pragma once

// What the rules of a puzzle say about its present state.
enum class Outcome { Open, Won, Lost };
