#pragma once

// Shows KALORateApp's question as an alert without a cross, and brings the answer back.
namespace RatePrompt {

// To be called at launch; further calls change nothing.
void listen();

} // namespace RatePrompt
