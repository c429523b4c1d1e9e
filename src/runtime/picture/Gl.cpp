/*
 * Wraps OpenGL ES 3: shader programs, drawing state, buffers for the data of a frame, targets to
 * draw into and the card's copies of textures. A Program joins shared and own shader texts and
 * ties its samplers to fixed units. A Stream needs BeginFrame before the first Put of a frame and
 * EndFrame after the last draw that reads from it. PictureOf finds what to bind for a texture and
 * sends its pixels first if they have changed. Much of this changes the state of the context, so
 * callers bind and set what they need before each use.
 */
#include "runtime/picture/Gl.h"

#include <algorithm>
#include <cstring>
#include <stdexcept>

#include "runtime/core/Log.h"
#include "runtime/core/Resources.h"

namespace gl {

bool HasCard() {
    const auto* name = reinterpret_cast<const char*>(glGetString(GL_RENDERER));
    const std::string_view renderer = name ? name : "";
    // These are Mesa's renderers that draw on the processor. Without a name the answer is yes.
    return renderer.find("llvmpipe") == renderer.npos && renderer.find("softpipe") == renderer.npos;
}

void BindTo(Unit unit, GLuint texture) {
    // The unit stays active afterwards: NewTexture and PictureOf rely on this, since their glTex
    // calls go to the texture bound there.
    glActiveTexture(GLenum(GL_TEXTURE0 + unit));
    glBindTexture(GL_TEXTURE_2D, texture);
}

namespace {

// Shaders belong to the program, whatever folder of assets a test uses.
std::string ReadShader(const std::string& name) {
    // The folder of the running program itself, wherever it was started from. The folder of
    // Resources comes first, and the first file found is taken.
    const auto beside = std::filesystem::read_symlink("/proc/self/exe").parent_path() / "assets";
    for (const auto& folder : {Resources::Folder(), beside}) {
        if (auto text = Resources::ReadBytes(folder / "shaders" / name)) return std::move(*text);
    }
    throw std::runtime_error("The shader " + name + " is missing");
}

// Throws with what the driver says about a failed step.
template <class GetState, class GetMessage>
void Check(GLuint id, GLenum step, GetState getState, GetMessage getMessage, const std::string& problem) {
    // Shaders and programs are asked by functions of the same shape, so one check serves for
    // compiling and linking.
    GLint isGood = 0;
    getState(id, step, &isGood);
    if (isGood) return;
    char message[2000] = {};
    getMessage(id, sizeof message, nullptr, message);
    throw std::runtime_error(problem + ": " + message);
}

GLuint Compile(GLenum kind, const std::string& name, const std::string& text) {
    const GLuint shader = glCreateShader(kind);
    // The version has to be the very first line, so everything else is added after it. Fragment
    // shaders have no usual precision for floats and need one stated. Line numbers in the driver's
    // messages count these lines and the shared texts too.
    const std::string whole = "#version 300 es\nprecision highp float;\nprecision highp int;\n" + text;
    const char* source = whole.c_str();
    glShaderSource(shader, 1, &source, nullptr);
    glCompileShader(shader);
    Check(shader, GL_COMPILE_STATUS, glGetShaderiv, glGetShaderInfoLog, "The shader " + name + " does not compile");
    return shader;
}

GLuint NewTexture(GLenum inside, int width, int height, GLenum format, GLenum type, GLint filter) {
    GLuint id = 0;
    glGenTextures(1, &id);
    BindTo(Unit::picture, id);
    glTexImage2D(GL_TEXTURE_2D, 0, GLint(inside), width, height, 0, format, type, nullptr);
    for (const GLenum axis : {GL_TEXTURE_WRAP_S, GL_TEXTURE_WRAP_T})
        glTexParameteri(GL_TEXTURE_2D, axis, GL_CLAMP_TO_EDGE);
    // The usual filter for small sizes wants mipmaps; with this one level the texture would count
    // as incomplete.
    for (const GLenum use : {GL_TEXTURE_MIN_FILTER, GL_TEXTURE_MAG_FILTER}) glTexParameteri(GL_TEXTURE_2D, use, filter);
    return id;
}

}  // namespace

Program::Program(const std::string& vertex, const std::string& fragment, bool isLit, const std::string& defined)
    : _id(glCreateProgram()), _name(vertex + " " + fragment + (defined.empty() ? "" : " " + defined)) {
    _all.push_back(this);
    const std::string view = ReadShader("view.glsl"), light = isLit ? ReadShader("light.glsl") : "";
    std::string choice;
    // "A B" becomes two lines of #define, which go to the fragment shader alone, ahead of the
    // shared text that may ask for them.
    for (const std::string& name : Split(defined, ' '))
        if (!name.empty()) choice += "#define " + name + "\n";
    const GLuint shaders[] = {Compile(GL_VERTEX_SHADER, vertex, view + ReadShader(vertex)),
                              Compile(GL_FRAGMENT_SHADER, fragment, choice + view + light + ReadShader(fragment))};
    for (const GLuint shader : shaders) glAttachShader(_id, shader);
    glLinkProgram(_id);
    Check(_id, GL_LINK_STATUS, glGetProgramiv, glGetProgramInfoLog,
          "The shaders " + vertex + " and " + fragment + " do not fit");
    // Attached shaders are just marked here and go together with the program.
    for (const GLuint shader : shaders) glDeleteShader(shader);
    // A program that does not use a block has no index for it.
    for (const auto& [name, block] : {std::pair("View", Block::View), std::pair("Masks", Block::Masks)})
        if (const GLuint index = glGetUniformBlockIndex(_id, name); index != GL_INVALID_INDEX)
            glUniformBlockBinding(_id, index, block);
    // Uniforms are set in the program in use, so this must come first.
    Use();
    Set("picture", Unit::picture);
    Set("depths", Unit::depths);
    Set("ripples", Unit::ripples);
    Set("shadowMap", Unit::shadowMap);
}
Program::~Program() {
    std::erase(_all, this);
    glDeleteProgram(_id);
}

size_t Program::MemoryBytes() const {
    GLint bytes = 0;
    glGetProgramiv(_id, GL_PROGRAM_BINARY_LENGTH, &bytes);
    return size_t(bytes);
}

int Program::At(const char* name) const {
    const auto found = _places.find(std::string_view(name));
    if (found != _places.end()) return found->second;
    // Each name is asked of the driver once. A name the shader lacks gives -1, which is kept as
    // well and which GL ignores when a value is set.
    return _places[name] = glGetUniformLocation(_id, name);
}

// ---- how pixels arrive ----

static void Switch(GLenum what, bool isOn) {
    if (isOn) glEnable(what);
    else glDisable(what);
}

void State::Use() const {
    // Without the test GL writes no depth either, so a state that writes but takes any depth turns
    // the test on with GL_ALWAYS.
    Switch(GL_DEPTH_TEST, depth != Depth::ANY || writesDepth);
    // Stands in the order of the values of Depth, which serve as its index.
    constexpr std::array Tests{GL_ALWAYS, GL_LESS, GL_LEQUAL, GL_EQUAL};
    glDepthFunc(GLenum(Tests[size_t(depth)]));
    glDepthMask(writesDepth);
    const GLboolean colours = writesColour;
    glColorMask(colours, colours, colours, colours);
    Switch(GL_BLEND, blends);
    // For colours already multiplied by their opacity, as ForCard makes them.
    glBlendFunc(GL_ONE, GL_ONE_MINUS_SRC_ALPHA);
    Switch(GL_CULL_FACE, !showsBacks);
    Switch(GL_POLYGON_OFFSET_FILL, back != Vec2());
    glPolygonOffset(back.x, back.y);
    const bool marks = stencil == Stencil::MARK || stencil == Stencil::UNMARK;
    Switch(GL_STENCIL_TEST, stencil != Stencil::ANY);
    // MARK writes 1 and UNMARK writes 0, wherever the depth test passes too. MARKED draws where
    // there is a 1, and the remaining choice where there is a 0.
    glStencilFunc(marks ? GL_ALWAYS : GL_EQUAL, stencil == Stencil::MARK || stencil == Stencil::MARKED, 0xff);
    glStencilOp(GL_KEEP, GL_KEEP, marks ? GL_REPLACE : GL_KEEP);
    // Equal rows mean no limit. Rows count from the bottom, and the width of 16384 stands for all
    // columns.
    Switch(GL_SCISSOR_TEST, firstRow != endRow);
    glScissor(0, firstRow, 1 << 14, endRow - firstRow);
}

void ClearDepth() {
    // glClear heeds the masks and the scissor of the last draw, so they are set anew first.
    State().Use();
    glClear(GL_DEPTH_BUFFER_BIT);
}
void Clear() {
    State().Use();
    glClear(GL_DEPTH_BUFFER_BIT | GL_STENCIL_BUFFER_BIT);
}
void Clear(Colour colour) {
    State().Use();
    glClearColor(colour.r, colour.g, colour.b, colour.a);
    glClear(GL_COLOR_BUFFER_BIT);
}

// ---- memory for a frame ----

Stream::Stream() {
    GLint alignment = 0;
    glGetIntegerv(GL_UNIFORM_BUFFER_OFFSET_ALIGNMENT, &alignment);
    // Offsets of uniform blocks must be multiples of what the driver demands.
    _alignment = size_t(std::max(alignment, 16));
    for (Part& part : _parts) glGenBuffers(1, &part.buffer);
}
Stream::~Stream() {
    for (Part& part : _parts) {
        DropOutgrown(part);
        glDeleteBuffers(1, &part.buffer);
        glDeleteSync(part.read);
    }
}

void Stream::BeginFrame() {
    _part = (_part + 1) % _parts.size();
    _used = 0;
    // The card may still read what this part held when it was last used. The wait is at most one
    // second, and the fence is taken out so that it is not waited for or deleted twice. In the
    // first round there is none.
    if (const GLsync read = std::exchange(_parts[_part].read, nullptr)) {
        glClientWaitSync(read, GL_SYNC_FLUSH_COMMANDS_BIT, 1'000'000'000);
        glDeleteSync(read);
    }
    DropOutgrown(_parts[_part]);
}
void Stream::DropOutgrown(Part& part) {
    glDeleteBuffers(GLsizei(part.outgrown.size()), part.outgrown.data());
    part.outgrown.clear();
}
// Passed once the card has done all that was ordered before it, so draws that read this part must
// come earlier.
void Stream::EndFrame() { _parts[_part].read = glFenceSync(GL_SYNC_GPU_COMMANDS_COMPLETE, 0); }

size_t Stream::Put(GLenum target, const void* data, size_t size) {
    Part& part = _parts[_part];
    if (_used + size > part.size) {  // the blocks of this frame are still read from the old one
        part.outgrown.push_back(part.buffer);
        glGenBuffers(1, &part.buffer);
        // At least 256 KB, and doubling makes growth rare: a full part of 256 KB that gets 100 KB
        // more becomes 512 KB. Places given out before belong to the old buffer, which stays until
        // this part comes round again.
        part.size = std::max({size * 2, part.size * 2, size_t(1) << 18});
        glBindBuffer(target, part.buffer);
        glBufferData(target, GLsizeiptr(part.size), nullptr, GL_STREAM_DRAW);
        _used = 0;
    }
    glBindBuffer(target, part.buffer);
    // Mapping no bytes is an error in GL, but the buffer is bound all the same.
    if (size == 0) return 0;
    const size_t place = _used;
    // The driver need not wait for the card: ranges within a frame do not overlap, and BeginFrame
    // has waited for older ones.
    void* memory = glMapBufferRange(target, GLintptr(place), GLsizeiptr(size),
                                    GL_MAP_WRITE_BIT | GL_MAP_INVALIDATE_RANGE_BIT | GL_MAP_UNSYNCHRONIZED_BIT);
    if (memory) std::memcpy(memory, data, size);
    glUnmapBuffer(target);
    // Rounded up to the next aligned place: 300 bytes from 0 with an alignment of 256 lead to 512.
    _used = (place + size + _alignment - 1) / _alignment * _alignment;
    return place;
}

void Stream::PutBlock(Block block, const void* data, size_t size) {
    const size_t place = Put(GL_UNIFORM_BUFFER, data, size);
    glBindBufferRange(GL_UNIFORM_BUFFER, block, Buffer(), GLintptr(place), GLsizeiptr(size));
}

// ---- targets ----

Target::Target(int width, int height, Kind kind) : _width(width), _height(height), _kind(kind) {
    // The window owns no textures or framebuffers, so Bind goes to framebuffer 0.
    if (kind == Kind::WINDOW) return;
    _colour = NewTexture(GL_RGBA8, width, height, GL_RGBA, GL_UNSIGNED_BYTE, GL_LINEAR);
    glGenFramebuffers(1, &_flat);
    glBindFramebuffer(GL_FRAMEBUFFER, _flat);
    glFramebufferTexture2D(GL_FRAMEBUFFER, GL_COLOR_ATTACHMENT0, GL_TEXTURE_2D, _colour, 0);
}

Target::~Target() {
    // The names mean something only in their context; without it there is nothing to delete.
    if (!hasContext || !IsUsable()) return;
    const GLuint textures[] = {_colour, _depth}, buffers[] = {_plain, _flat};
    // Names that are still 0, such as a depth never needed, are ignored.
    glDeleteTextures(2, textures);
    glDeleteFramebuffers(2, buffers);
}

void Target::Bind() {
    // Both framebuffers share the colour texture, so what is drawn through one shows in the other.
    // The depth is made at the first Bind.
    if (!_plain && _kind == Kind::PICTURE) {  // many never need a depth
        _depth = NewTexture(GL_DEPTH24_STENCIL8, _width, _height, GL_DEPTH_STENCIL, GL_UNSIGNED_INT_24_8, GL_NEAREST);
        glGenFramebuffers(1, &_plain);
        glBindFramebuffer(GL_FRAMEBUFFER, _plain);
        glFramebufferTexture2D(GL_FRAMEBUFFER, GL_COLOR_ATTACHMENT0, GL_TEXTURE_2D, _colour, 0);
        glFramebufferTexture2D(GL_FRAMEBUFFER, GL_DEPTH_STENCIL_ATTACHMENT, GL_TEXTURE_2D, _depth, 0);
    }
    glBindFramebuffer(GL_FRAMEBUFFER, _plain);
    // The viewport belongs to the context and not to the framebuffer, so it is set at each change.
    glViewport(0, 0, _width, _height);
}
void Target::BindWithoutDepth() {
    glBindFramebuffer(GL_FRAMEBUFFER, _flat);
    glViewport(0, 0, _width, _height);
}

// ---- pictures ----

Picture::~Picture() {
    if (hasContext && IsUsable()) glDeleteTextures(1, &id);
}

// Some rows. Colours come times opacity: so what is clear lends no colour to its neighbours when the card blends them.
static std::vector<uint8_t> ForCard(const Texture& texture, int first, int end) {
    const auto& bytes = texture.Bytes();
    // In bytes, whether a pixel takes one or four.
    const size_t row = bytes.size() / size_t(texture.Height());
    std::vector<uint8_t> result(&bytes[size_t(first) * row], &bytes[size_t(first) * row] + size_t(end - first) * row);
    if (texture.GetKind() == Texture::Kind::SHAPES) return result;
    // Rounded to the nearest: 200 at an opacity of 128 becomes 100.
    for (size_t i = 0; i < result.size(); i += 4)
        for (size_t j = i; j < i + 3; ++j) result[j] = uint8_t((result[j] * result[i + 3] + 127) / 255);
    return result;
}

GLuint PictureOf(const Texture& texture) {
    if (texture.drawn && !texture.drawn->IsUsable()) texture.drawn.reset();
    if (const auto* target = dynamic_cast<Target*>(texture.drawn.get())) return target->Picture();
    // A view with no target yet shows its substitute, or nothing if it has none.
    if (const auto* view = dynamic_cast<const RenderTexture*>(&texture))
        return view->UntilDrawn() ? PictureOf(*view->UntilDrawn()) : 0;
    auto* picture = dynamic_cast<Picture*>(texture.drawn.get());
    // Must come before the question for empty bytes: after sending, the texture is told to forget
    // them, while its picture stays good.
    if (picture && picture->changes == texture.Changes()) return picture->id;
    if (texture.Bytes().empty()) return 0;
    const bool isShapes = texture.GetKind() == Texture::Kind::SHAPES;  // read as opacity
    const GLenum format = isShapes ? GL_RED : GL_RGBA;
    if (!picture) {
        auto made = std::make_unique<Picture>();
        made->id = NewTexture(GL_RGBA8, 1, 1, GL_RGBA, GL_UNSIGNED_BYTE, GL_LINEAR);
        picture = made.get();
        texture.drawn = std::move(made);
    }
    picture->changes = texture.Changes();
    BindTo(Unit::picture, picture->id);
    const auto [first, end] = texture.TakeChangedRows();
    const bool isWhole = picture->height != texture.Height() || (first == 0 && end == texture.Height());
    // Rows of single bytes may have any width. With an alignment of 4, GL would take a row of 5
    // bytes to fill 8, and the picture would slant.
    glPixelStorei(GL_UNPACK_ALIGNMENT, isShapes ? 1 : 4);
    if (!isWhole) {
        glTexSubImage2D(GL_TEXTURE_2D, 0, 0, first, texture.Width(), end - first, format, GL_UNSIGNED_BYTE,
                        ForCard(texture, first, end).data());
        // The smaller sizes are not made again here and would show old rows, so they are no longer
        // used.
        glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MIN_FILTER, GL_LINEAR);
        return picture->id;
    }
    picture->height = texture.Height();
    // On the endless sea one would see where one size of the picture follows the other.
    const bool blendsSizes = HasCard() || texture.Repeats();
    if (!isShapes)  // first of all, or the driver makes room for one size, and moves later
        glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MIN_FILTER,
                        blendsSizes ? GL_LINEAR_MIPMAP_LINEAR : GL_LINEAR_MIPMAP_NEAREST);
    glTexImage2D(GL_TEXTURE_2D, 0, isShapes ? GL_R8 : GL_RGBA8, texture.Width(), texture.Height(), 0, format,
                 GL_UNSIGNED_BYTE, ForCard(texture, 0, texture.Height()).data());
    if (isShapes) {  // they get new rows all the time
        // The one channel is red, and shaders that ask for alpha get it. The filter and the
        // clamping stay as NewTexture set them.
        glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_SWIZZLE_A, GL_RED);
        return picture->id;
    }
    // Made from the full size, so this has to follow its sending.
    glGenerateMipmap(GL_TEXTURE_2D);
    const GLint wrap = texture.Repeats() ? GL_REPEAT : GL_CLAMP_TO_EDGE;
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_WRAP_S, wrap);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_WRAP_T, wrap);
    texture.ForgetBytes();
    return picture->id;
}

}  // namespace gl
