package appbridge;

import java.lang.invoke.MethodType;
import java.lang.reflect.Method;
import java.lang.reflect.Modifier;
import java.util.Set;
import java.util.TreeSet;

/** Checks that the classes of this host have every method that the library can call. */
public class MethodsApp {
    private static final Set<String> classes = new TreeSet<>(), wanted = new TreeSet<>();

    // -- Methods.cpp

    static void canCall(String classPath, String method, String descriptor) {
        classes.add(classPath);
        wanted.add(classPath + "." + method + descriptor);
    }

    static native void onQuestion();

    // -- the check

    public static void run(String[] arguments) throws Exception {
        System.load(arguments[0]);
        onQuestion();
        if (!classes.contains("appbridge/GameSurface"))
            throw new AssertionError("the library's list is not whole: " + classes);
        for (String classPath : classes)
            for (Method method : Class.forName(classPath.replace('/', '.')).getDeclaredMethods())
                if (Modifier.isStatic(method.getModifiers()))
                    wanted.remove(classPath + "." + method.getName() + descriptor(method));
        if (!wanted.isEmpty())
            throw new AssertionError("the sample host lacks\n" + String.join("\n", wanted));
        System.out.println("All well");
    }

    private static String descriptor(Method method) {
        return MethodType.methodType(method.getReturnType(), method.getParameterTypes()).toMethodDescriptorString();
    }
}
