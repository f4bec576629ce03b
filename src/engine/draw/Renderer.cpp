#include "engine/draw/Renderer.h"

#include "engine/draw/DrawList.h"
#include "engine/system/Log.h"

#include <GLES2/gl2.h>
#include <GLES2/gl2ext.h>

#include <algorithm>
#include <cmath>
#include <cstring>
#include <memory>
#include <unordered_map>
#include <vector>

namespace {

constexpr int kQuadsPerIndexBuffer = 16384; // as many as 16-bit indices reach

constexpr char kVertexShader[] = R"(
attribute vec2 place;
attribute vec2 texturePlace;
attribute vec4 color;
uniform vec2 size;
varying vec2 at;
varying vec4 tint;
void main() {
    gl_Position = vec4(place / size * 2.0 - 1.0, 0.0, 1.0);
    at = texturePlace;
    tint = color;
}
)";

// The bias keeps pictures crisp when they are drawn a little smaller than their size. Without the high
// precision, which a phone may lack, large pictures get a little coarser.
constexpr char kFragmentShader[] = R"(
precision mediump float;
uniform sampler2D picture;
uniform float leastAlpha;
#ifdef GL_FRAGMENT_PRECISION_HIGH
varying highp vec2 at;
#else
varying vec2 at;
#endif
varying vec4 tint;
void main() {
    vec4 color = texture2D(picture, at, -0.5);
    if (color.a < leastAlpha)
        discard;
    gl_FragColor = color * tint;
}
)";

struct Vertex {
    Vec2 place, texture;
    ColorAlpha color; // premultiplied
};

// Consecutive quads that one call can draw.
struct Run {
    const Texture* texture;
    int clip;
    int first, count;
};

GLuint compile(GLenum kind, const char* source) {
    GLuint shader = glCreateShader(kind);
    glShaderSource(shader, 1, &source, nullptr);
    glCompileShader(shader);
    GLint done = 0;
    glGetShaderiv(shader, GL_COMPILE_STATUS, &done);
    if (!done) {
        char text[500] = "";
        glGetShaderInfoLog(shader, sizeof text, nullptr, text);
        Log::line(std::string("Broken shader: ") + text);
    }
    return shader;
}

GLuint makeTexture(GLint reducing) {
    GLuint texture = 0;
    glGenTextures(1, &texture);
    glBindTexture(GL_TEXTURE_2D, texture);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MIN_FILTER, reducing);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MAG_FILTER, GL_LINEAR);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_WRAP_S, GL_CLAMP_TO_EDGE);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_WRAP_T, GL_CLAMP_TO_EDGE);
    return texture;
}

} // namespace

struct Renderer::Context {
    struct Upload {
        std::weak_ptr<const Texture> owner;
        GLuint name = 0;
        int version = 0;
    };

    bool isCurrent() const;
    void resize(Size window);
    void collect(const DrawList& list);
    void addQuad(const DrawStep& step);
    void bind(const Texture* texture);
    void forgetDeadTextures();
    void setClip(const DrawList& list, int index);
    void drawQuads(int first, int count);
    void draw(const DrawList& list, int frameWidth, int frameHeight);

    GLuint program = 0, vertexBuffer = 0, indexBuffer = 0;
    GLint sizeUniform = 0, leastAlphaUniform = 0;
    GLuint framebuffer = 0, target = 0, stencil = 0, white = 0;
    bool canReduceAnySize = false, hasWindowStencil = false;
    int width = 0, height = 0;

    std::vector<Vertex> vertices;
    std::vector<Run> runs;
    std::unordered_map<const Texture*, Upload> uploads;
    std::vector<std::uint8_t> premultiplied;
    std::vector<int> stencilQuads; // by clip; -1: none
    int pointedAt = -1;            // first quad that the vertex pointers reach
    int frames = 0, calls = 0;
};

Renderer::Renderer() : context(std::make_unique<Context>()) {
    auto& c = *context;
    c.program = glCreateProgram();
    GLuint shaders[] = {compile(GL_VERTEX_SHADER, kVertexShader),
                        compile(GL_FRAGMENT_SHADER, kFragmentShader)};
    for (GLuint shader : shaders)
        glAttachShader(c.program, shader);
    const char* attributes[] = {"place", "texturePlace", "color"};
    for (int i = 0; i < 3; ++i)
        glBindAttribLocation(c.program, i, attributes[i]);
    glLinkProgram(c.program);
    for (GLuint shader : shaders)
        glDeleteShader(shader);
    c.sizeUniform = glGetUniformLocation(c.program, "size");
    c.leastAlphaUniform = glGetUniformLocation(c.program, "leastAlpha");

    std::vector<std::uint16_t> indices;
    for (int corner = 0; corner < kQuadsPerIndexBuffer * 4; corner += 4)
        for (int i : {0, 1, 2, 0, 2, 3})
            indices.push_back(static_cast<std::uint16_t>(corner + i));
    glGenBuffers(1, &c.vertexBuffer);
    glGenBuffers(1, &c.indexBuffer);
    glBindBuffer(GL_ELEMENT_ARRAY_BUFFER, c.indexBuffer);
    glBufferData(GL_ELEMENT_ARRAY_BUFFER, indices.size() * 2, indices.data(), GL_STATIC_DRAW);

    glGenFramebuffers(1, &c.framebuffer);
    glGenRenderbuffers(1, &c.stencil);
    c.white = makeTexture(GL_LINEAR);
    glTexImage2D(GL_TEXTURE_2D, 0, GL_RGBA, 1, 1, 0, GL_RGBA, GL_UNSIGNED_BYTE, "\xFF\xFF\xFF\xFF");
    const auto* extensions = reinterpret_cast<const char*>(glGetString(GL_EXTENSIONS));
    c.canReduceAnySize = extensions && std::strstr(extensions, "GL_OES_texture_npot");
    GLint stencilBits = 0;
    glBindFramebuffer(GL_FRAMEBUFFER, 0);
    glGetIntegerv(GL_STENCIL_BITS, &stencilBits);
    c.hasWindowStencil = stencilBits >= 8;
}

Renderer::~Renderer() {
    auto& c = *context;
    if (!c.isCurrent())
        return;
    for (auto& [texture, upload] : c.uploads)
        glDeleteTextures(1, &upload.name);
    GLuint textures[] = {c.target, c.white}, buffers[] = {c.vertexBuffer, c.indexBuffer};
    glDeleteTextures(2, textures);
    glDeleteBuffers(2, buffers);
    glDeleteFramebuffers(1, &c.framebuffer);
    glDeleteRenderbuffers(1, &c.stencil);
    glDeleteProgram(c.program);
}

// A lost context has taken its objects with it, and by now their names may stand for objects of the host app,
// whose programs lack our uniform.
bool Renderer::Context::isCurrent() const {
    return glIsProgram(program) && glGetUniformLocation(program, "leastAlpha") >= 0;
}

void Renderer::Context::resize(Size window) {
    int newWidth = std::max(1, static_cast<int>(std::lround(window.width)));
    int newHeight = std::max(1, static_cast<int>(std::lround(window.height)));
    if (newWidth == width && newHeight == height)
        return;
    width = newWidth;
    height = newHeight;
    glDeleteTextures(1, &target);
    target = makeTexture(GL_LINEAR);
    glTexImage2D(GL_TEXTURE_2D, 0, GL_RGBA, width, height, 0, GL_RGBA, GL_UNSIGNED_BYTE, nullptr);
    glBindRenderbuffer(GL_RENDERBUFFER, stencil);
    glRenderbufferStorage(GL_RENDERBUFFER, GL_STENCIL_INDEX8, width, height);
    glFramebufferTexture2D(GL_FRAMEBUFFER, GL_COLOR_ATTACHMENT0, GL_TEXTURE_2D, target, 0);
    glFramebufferRenderbuffer(GL_FRAMEBUFFER, GL_STENCIL_ATTACHMENT, GL_RENDERBUFFER, stencil);
    if (glCheckFramebufferStatus(GL_FRAMEBUFFER) != GL_FRAMEBUFFER_COMPLETE) {
        // Some drivers support a stencil buffer only together with a depth buffer.
        glRenderbufferStorage(GL_RENDERBUFFER, GL_DEPTH24_STENCIL8_OES, width, height);
        glFramebufferRenderbuffer(GL_FRAMEBUFFER, GL_DEPTH_ATTACHMENT, GL_RENDERBUFFER, stencil);
    }
    if (glCheckFramebufferStatus(GL_FRAMEBUFFER) != GL_FRAMEBUFFER_COMPLETE)
        Log::once("The graphics driver refuses a picture to draw on");
}

void Renderer::Context::addQuad(const DrawStep& step) {
    int alpha = step.color.alpha;
    ColorAlpha color = step.color * ColorAlpha(alpha, alpha, alpha, 255);
    // Premultiplied, a colour with alpha 0 only adds light, so one call can draw additive and normal steps.
    if (step.blending == Blending::Additive)
        color.alpha = 0;
    for (auto& corner : step.corners)
        vertices.push_back({corner.place, corner.texture, color});
}

void Renderer::Context::collect(const DrawList& list) {
    vertices.clear();
    runs.clear();
    int quads = 0;
    for (auto& step : list.steps) {
        if (runs.empty() || runs.back().texture != step.texture || runs.back().clip != step.clip ||
            runs.back().count == kQuadsPerIndexBuffer)
            runs.push_back({step.texture, step.clip, quads, 0});
        ++runs.back().count;
        ++quads;
        addQuad(step);
    }
    stencilQuads.assign(list.clips.size(), -1);
    for (std::size_t i = 0; i < list.clips.size(); ++i)
        if (list.clips[i].hasStencil) {
            stencilQuads[i] = quads++;
            addQuad(list.clips[i].stencil);
        }
}

void Renderer::Context::bind(const Texture* texture) {
    if (!texture) {
        glBindTexture(GL_TEXTURE_2D, white);
        return;
    }
    Upload& upload = uploads[texture];
    if (upload.owner.expired()) {
        glDeleteTextures(1, &upload.name);
        upload = {texture->weak_from_this(), 0, 0};
    }
    if (upload.name && upload.version == texture->version()) {
        glBindTexture(GL_TEXTURE_2D, upload.name);
        return;
    }

    const Bitmap& bitmap = texture->pixels();
    int firstRow = 0, rows = bitmap.height;
    if (upload.name)
        texture->changedSince(upload.version, firstRow, rows);
    premultiplied.resize(std::size_t(bitmap.width) * rows * 4);
    const std::uint8_t* from = bitmap.pixels.data() + std::size_t(firstRow) * bitmap.width * 4;
    for (std::size_t i = 0; i < premultiplied.size(); i += 4) {
        int alpha = from[i + 3];
        for (int channel = 0; channel < 3; ++channel)
            premultiplied[i + channel] = static_cast<std::uint8_t>((from[i + channel] * alpha + 127) / 255);
        premultiplied[i + 3] = from[i + 3];
    }
    if (upload.name) {
        glBindTexture(GL_TEXTURE_2D, upload.name);
        glTexSubImage2D(GL_TEXTURE_2D, 0, 0, firstRow, bitmap.width, rows, GL_RGBA, GL_UNSIGNED_BYTE,
                        premultiplied.data());
    } else {
        // Figures are drawn as small as an eighth of their size, and need mipmaps. Pictures that are edited
        // hold texts or videos, and need none.
        bool reduces = canReduceAnySize && texture->version() == 0;
        upload.name = makeTexture(reduces ? GL_LINEAR_MIPMAP_LINEAR : GL_LINEAR);
        glTexImage2D(GL_TEXTURE_2D, 0, GL_RGBA, bitmap.width, bitmap.height, 0, GL_RGBA, GL_UNSIGNED_BYTE,
                     premultiplied.data());
        if (reduces)
            glGenerateMipmap(GL_TEXTURE_2D);
    }
    upload.version = texture->version();
}

void Renderer::Context::forgetDeadTextures() {
    std::erase_if(uploads, [](const auto& entry) {
        if (!entry.second.owner.expired())
            return false;
        glDeleteTextures(1, &entry.second.name);
        return true;
    });
}

void Renderer::Context::drawQuads(int first, int count) {
    if (pointedAt < 0 || first < pointedAt || first + count > pointedAt + kQuadsPerIndexBuffer) {
        pointedAt = first;
        auto offset = [&](std::size_t field) {
            return reinterpret_cast<const void*>(first * 4 * sizeof(Vertex) + field);
        };
        glVertexAttribPointer(0, 2, GL_FLOAT, false, sizeof(Vertex), offset(offsetof(Vertex, place)));
        glVertexAttribPointer(1, 2, GL_FLOAT, false, sizeof(Vertex), offset(offsetof(Vertex, texture)));
        glVertexAttribPointer(2, 4, GL_UNSIGNED_BYTE, true, sizeof(Vertex), offset(offsetof(Vertex, color)));
    }
    glDrawElements(GL_TRIANGLES, count * 6, GL_UNSIGNED_SHORT,
                   reinterpret_cast<const void*>((first - pointedAt) * 6 * sizeof(std::uint16_t)));
}

void Renderer::Context::setClip(const DrawList& list, int index) {
    const Rect& area = list.clips[index].area;
    int left = static_cast<int>(std::lround(area.x)), bottom = static_cast<int>(std::lround(area.y));
    glScissor(left, bottom, std::max(0, static_cast<int>(std::lround(area.right())) - left),
              std::max(0, static_cast<int>(std::lround(area.top())) - bottom));

    // Each stencil raises the stencil value of the pixels that it and all stencils before it cover.
    int depth = 0;
    for (int clip = index;; clip = list.clips[clip].outer) {
        if (stencilQuads[clip] >= 0) {
            if (depth == 0) {
                glEnable(GL_STENCIL_TEST);
                glClear(GL_STENCIL_BUFFER_BIT);
                glColorMask(false, false, false, false);
                glUniform1f(leastAlphaUniform, 0.5f);
                glStencilOp(GL_KEEP, GL_KEEP, GL_INCR);
            }
            glStencilFunc(GL_EQUAL, depth++, 0xFF);
            bind(list.clips[clip].stencil.texture);
            drawQuads(stencilQuads[clip], 1);
        }
        if (clip == 0)
            break;
    }
    if (depth == 0) {
        glDisable(GL_STENCIL_TEST);
        return;
    }
    glColorMask(true, true, true, true);
    glUniform1f(leastAlphaUniform, 0);
    glStencilOp(GL_KEEP, GL_KEEP, GL_KEEP);
    glStencilFunc(GL_EQUAL, depth, 0xFF);
}

// Draws on the framebuffer that is bound.
void Renderer::Context::draw(const DrawList& list, int frameWidth, int frameHeight) {
    if (++frames % 64 == 0)
        forgetDeadTextures();
    collect(list);

    glViewport(0, 0, frameWidth, frameHeight);
    glDisable(GL_SCISSOR_TEST);
    glDisable(GL_STENCIL_TEST);
    glDisable(GL_DEPTH_TEST);
    glDisable(GL_CULL_FACE);
    glClearColor(list.ground.red / 255.0f, list.ground.green / 255.0f, list.ground.blue / 255.0f, 1);
    // Clears the depth too, though nothing uses it: a phone's graphics chip would first read from memory what
    // is not cleared.
    glClear(GL_COLOR_BUFFER_BIT | GL_DEPTH_BUFFER_BIT | GL_STENCIL_BUFFER_BIT);
    glEnable(GL_SCISSOR_TEST);
    glEnable(GL_BLEND);
    glBlendFunc(GL_ONE, GL_ONE_MINUS_SRC_ALPHA);

    glUseProgram(program);
    glUniform2f(sizeUniform, static_cast<float>(frameWidth), static_cast<float>(frameHeight));
    glUniform1f(leastAlphaUniform, 0);
    glActiveTexture(GL_TEXTURE0);
    glBindBuffer(GL_ELEMENT_ARRAY_BUFFER, indexBuffer);
    glBindBuffer(GL_ARRAY_BUFFER, vertexBuffer);
    glBufferData(GL_ARRAY_BUFFER, vertices.size() * sizeof(Vertex), vertices.data(), GL_STREAM_DRAW);
    for (int i = 0; i < 3; ++i)
        glEnableVertexAttribArray(i);
    pointedAt = -1;

    int clip = -1;
    for (auto& run : runs) {
        if (run.clip != clip)
            setClip(list, clip = run.clip);
        bind(run.texture);
        drawQuads(run.first, run.count);
    }
    calls = static_cast<int>(runs.size());
    glDisable(GL_SCISSOR_TEST);
    glDisable(GL_STENCIL_TEST);
    glDisable(GL_BLEND);
}

void Renderer::draw(const DrawList& list, Size window) {
    auto& c = *context;
    glBindFramebuffer(GL_FRAMEBUFFER, c.framebuffer);
    c.resize(window);
    c.draw(list, c.width, c.height);
}

void Renderer::present(int framePixelWidth, int framePixelHeight) {
    auto& c = *context;
    glBindFramebuffer(GL_FRAMEBUFFER, 0);
    glViewport(0, 0, framePixelWidth, framePixelHeight);
    float width = static_cast<float>(c.width), height = static_cast<float>(c.height);
    Vertex corners[] = {{{0, 0}, {0, 0}, {}},
                        {{width, 0}, {1, 0}, {}},
                        {{width, height}, {1, 1}, {}},
                        {{0, height}, {0, 1}, {}}};
    glBufferData(GL_ARRAY_BUFFER, sizeof corners, corners, GL_STREAM_DRAW);
    glBindTexture(GL_TEXTURE_2D, c.target);
    c.pointedAt = -1;
    c.drawQuads(0, 1);
}

void Renderer::show(const DrawList& list, Size window, int framePixelWidth, int framePixelHeight) {
    const Size frame{static_cast<float>(framePixelWidth), static_cast<float>(framePixelHeight)};
    if (context->hasWindowStencil && frame == window) {
        glBindFramebuffer(GL_FRAMEBUFFER, 0);
        context->draw(list, framePixelWidth, framePixelHeight);
    } else {
        draw(list, window);
        present(framePixelWidth, framePixelHeight);
    }
}

Bitmap Renderer::read() const {
    auto& c = *context;
    Bitmap bitmap{c.width, c.height, Pixels(std::size_t(c.width) * c.height * 4)};
    glBindFramebuffer(GL_FRAMEBUFFER, c.framebuffer);
    glReadPixels(0, 0, c.width, c.height, GL_RGBA, GL_UNSIGNED_BYTE, bitmap.pixels.data());
    std::size_t row = std::size_t(c.width) * 4;
    for (int low = 0, high = c.height - 1; low < high; ++low, --high)
        std::swap_ranges(bitmap.pixels.begin() + low * row, bitmap.pixels.begin() + (low + 1) * row,
                         bitmap.pixels.begin() + high * row);
    return bitmap;
}

int Renderer::drawCalls() const {
    return context->calls;
}
