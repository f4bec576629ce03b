#pragma once

class Application;

// The scene of ./run --sample, where one sees in a minute whether the engine works.
Application* createSampleApplication();
