// What a phone's system gives its apps, for PhoneApp.java: a graphics context, its pixels, and SQLite. This
// library knows nothing of the game. Loaded before the graphics driver, it makes the driver as poor as a
// phone's may be.

#include <EGL/egl.h>
#include <EGL/eglext.h>
#include <GLES2/gl2.h>
#include <dlfcn.h>
#include <jni.h>
#include <sqlite3.h>

#include <regex>
#include <string>
#include <vector>

// As on some phones, fragment shaders have no high precision.
extern "C" JNIEXPORT void glShaderSource(GLuint shader, GLsizei count, const GLchar* const* parts,
                                         const GLint* lengths) {
    const auto driver = reinterpret_cast<decltype(&glShaderSource)>(dlsym(RTLD_NEXT, "glShaderSource"));
    GLint kind = 0;
    glGetShaderiv(shader, GL_SHADER_TYPE, &kind);
    if (kind != GL_FRAGMENT_SHADER)
        return driver(shader, count, parts, lengths);
    const std::string text =
        std::regex_replace(parts[0], std::regex("GL_FRAGMENT_PRECISION_HIGH"), "MISSING");
    const GLchar* poorer[] = {"#define highp missing\n", text.c_str()};
    driver(shader, 2, poorer, nullptr);
}

// As on some phones, there is no stencil without a depth: whoever asks for a stencil alone gets a buffer of
// colours, which can't be attached as a stencil.
extern "C" JNIEXPORT void glRenderbufferStorage(GLenum target, GLenum format, GLsizei width, GLsizei height) {
    const auto driver =
        reinterpret_cast<decltype(&glRenderbufferStorage)>(dlsym(RTLD_NEXT, "glRenderbufferStorage"));
    driver(target, format == GL_STENCIL_INDEX8 ? GL_RGBA4 : format, width, height);
}

// The previous context is lost with all that was in it.
extern "C" JNIEXPORT jboolean Java_appbridge_PhoneApp_newContext(JNIEnv*, jclass, jint width, jint height) {
    const EGLDisplay display = eglGetPlatformDisplay(EGL_PLATFORM_SURFACELESS_MESA, nullptr, nullptr);
    constexpr EGLint kBits = 8;
    const EGLint wanted[] = {EGL_SURFACE_TYPE,   EGL_PBUFFER_BIT, EGL_RENDERABLE_TYPE,
                             EGL_OPENGL_ES2_BIT, EGL_BLUE_SIZE,   kBits,
                             EGL_STENCIL_SIZE,   kBits,           EGL_NONE};
    const EGLint size[] = {EGL_WIDTH, width, EGL_HEIGHT, height, EGL_NONE};
    const EGLint version[] = {EGL_CONTEXT_CLIENT_VERSION, 2, EGL_NONE};
    EGLConfig config = nullptr;
    EGLint count = 0;
    if (!eglInitialize(display, nullptr, nullptr) || !eglChooseConfig(display, wanted, &config, 1, &count))
        return false;
    eglDestroyContext(display, eglGetCurrentContext());
    const EGLSurface surface = eglCreatePbufferSurface(display, config, size);
    return eglMakeCurrent(display, surface, surface, eglCreateContext(display, config, nullptr, version));
}

// The app has pictures of its own. In a new context they get the numbers that the game's pictures had.
constexpr GLuint kOwnPictures = 9;

extern "C" JNIEXPORT void Java_appbridge_PhoneApp_makeOwnPictures(JNIEnv*, jclass) {
    glCreateProgram();
    for (GLuint picture = 1; picture <= kOwnPictures; ++picture)
        glBindTexture(GL_TEXTURE_2D, picture);
}

extern "C" JNIEXPORT jboolean Java_appbridge_PhoneApp_hasOwnPictures(JNIEnv*, jclass) {
    GLuint picture = 1;
    while (picture <= kOwnPictures && glIsTexture(picture))
        ++picture;
    return picture > kOwnPictures;
}

// Bottom row first; red is the lowest byte.
extern "C" JNIEXPORT jintArray Java_appbridge_PhoneApp_pixels(JNIEnv* java, jclass, jint width, jint height) {
    std::vector<jint> pixels(static_cast<std::size_t>(width * height));
    glReadPixels(0, 0, width, height, GL_RGBA, GL_UNSIGNED_BYTE, pixels.data());
    const jintArray result = java->NewIntArray(width * height);
    java->SetIntArrayRegion(result, 0, width * height, pixels.data());
    return result;
}

// The first number of the answer, or -1.
extern "C" JNIEXPORT jint Java_appbridge_PhoneApp_ask(JNIEnv* java, jclass, jstring file, jstring question) {
    const char *path = java->GetStringUTFChars(file, nullptr),
               *sql = java->GetStringUTFChars(question, nullptr);
    sqlite3* database = nullptr;
    sqlite3_stmt* statement = nullptr;
    sqlite3_open_v2(path, &database, SQLITE_OPEN_READONLY, nullptr);
    sqlite3_prepare_v2(database, sql, -1, &statement, nullptr);
    const int answer = sqlite3_step(statement) == SQLITE_ROW ? sqlite3_column_int(statement, 0) : -1;
    sqlite3_finalize(statement);
    sqlite3_close(database);
    java->ReleaseStringUTFChars(file, path);
    java->ReleaseStringUTFChars(question, sql);
    return answer;
}
