// The game's side of MethodsApp.java. This file is linked with all that the shipped library is made of.

#include "engine/system/HostCallback.h"
#include "engine/system/HostMethod.h"

HOST_CALLBACK_ANY_THREAD(MethodsApp, onQuestion) {
    for (const auto& [classPath, method, descriptor] : HostMethod::all())
        HostMethod::call<"appbridge/MethodsApp", "canCall">(classPath, method, descriptor);
}
