#pragma once

class Application;

// The scene of `./run --sample`, which shows within a minute whether the engine works.
Application* createSampleApplication();
