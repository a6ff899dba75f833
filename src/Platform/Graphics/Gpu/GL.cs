using SDL;

namespace Platform;

/// <summary>The OpenGL 3.3 functions we use. Bound once the window exists.</summary>
static unsafe class GL
{
    public const int Triangles = 4, UnsignedByte = 0x1401, UnsignedInt = 0x1405, Float = 0x1406;
    public const int Blend = 0xBE2, CullFace = 0xB44, DepthTest = 0xB71, StencilTest = 0xB90, ScissorTest = 0xC11, Clockwise = 0x900;
    public const int One = 1, OneMinusSourceAlpha = 0x303, Equal = 0x202, LessOrEqual = 0x203;
    public const int Keep = 0x1E00, Increase = 0x1E02, Decrease = 0x1E03;
    public const int ColorBit = 0x4000, DepthBit = 0x100, StencilBit = 0x400;
    public const int Texture2D = 0xDE1, Texture0 = 0x84C0;
    public const int Rgba = 0x1908, Rgba8 = 0x8058, Rgba16F = 0x881A, HalfFloat = 0x140B;
    public const int MagFilter = 0x2800, MinFilter = 0x2801, Nearest = 0x2600, Linear = 0x2601, LinearMipmapLinear = 0x2703;
    public const int MaxLevel = 0x813D;
    public const int WrapS = 0x2802, WrapT = 0x2803, Repeat = 0x2901, ClampToEdge = 0x812F;
    public const int VertexBuffer = 0x8892, IndexBuffer = 0x8893, DynamicDraw = 0x88E8;
    public const int Framebuffer = 0x8D40, DrawFramebuffer = 0x8CA9, Renderbuffer = 0x8D41;
    public const int ColorAttachment = 0x8CE0, DepthStencilAttachment = 0x821A, Depth24Stencil8 = 0x88F0, Depth24 = 0x81A6;
    public const int FragmentShader = 0x8B30, VertexShader = 0x8B31, LinkStatus = 0x8B82;
    public const int ActiveUniforms = 0x8B86, Sampler2D = 0x8B5E, Matrix4 = 0x8B5C;
    public const int Renderer = 0x1F01;

    public static delegate* unmanaged<int, void> Enable, Disable, Clear, FrontFace, DepthFunc, ActiveTexture, EnableVertexAttribArray;
    public static delegate* unmanaged<int, void> BindVertexArray, CompileShader, DeleteShader, LinkProgram, UseProgram;
    public static delegate* unmanaged<int, int, void> BlendFunc, BindTexture, BindBuffer, BindFramebuffer, BindRenderbuffer;
    public static delegate* unmanaged<int, int, void> AttachShader, Uniform1i;
    public static delegate* unmanaged<int, int, int, void> StencilFunc, StencilOp, TexParameteri;
    public static delegate* unmanaged<int, int, int, int, void> Viewport, Scissor, RenderbufferStorage, FramebufferRenderbuffer;
    public static delegate* unmanaged<int, int*, void> GenTextures, GenBuffers, GenVertexArrays, GenFramebuffers, GenRenderbuffers;
    public static delegate* unmanaged<int, int*, void> DeleteTextures, DeleteBuffers, DeleteVertexArrays, DeleteFramebuffers,
        DeleteRenderbuffers;
    public static delegate* unmanaged<byte, void> DepthMask;
    public static delegate* unmanaged<byte, byte, byte, byte, void> ColorMask;
    public static delegate* unmanaged<float, float, float, float, void> ClearColor;
    public static delegate* unmanaged<int, int, int, int, int, int, int, int, void*, void> TexImage2D, TexSubImage2D;
    public static delegate* unmanaged<int, int, int, int, int, int, int, int, void> CopyTexImage2D;
    public static delegate* unmanaged<int, int, int, int, int, int, void*, void> ReadPixels;
    public static delegate* unmanaged<int, int, int, int, int, void> FramebufferTexture2D;
    public static delegate* unmanaged<int, int, int, int, int, int, int, int, int, int, void> BlitFramebuffer;
    public static delegate* unmanaged<int, nint, void*, int, void> BufferData;
    public static delegate* unmanaged<int, nint, nint, void*, void> BufferSubData;
    public static delegate* unmanaged<int, int, int, byte, int, nint, void> VertexAttribPointer;
    public static delegate* unmanaged<int, int, int, nint, void> DrawElements;
    public static delegate* unmanaged<int> CreateProgram;
    public static delegate* unmanaged<int, nint> GetString;
    public static delegate* unmanaged<int, int> CreateShader;
    public static delegate* unmanaged<int, int, byte**, int*, void> ShaderSource;
    public static delegate* unmanaged<int, int, int*, void> GetProgramiv;
    public static delegate* unmanaged<int, int, int*, byte*, void> GetShaderInfoLog;
    public static delegate* unmanaged<int, int, int, int*, int*, int*, byte*, void> GetActiveUniform;
    public static delegate* unmanaged<int, byte*, int> GetUniformLocation;
    public static delegate* unmanaged<int, int, Vector4*, void> Uniform4fv;
    public static delegate* unmanaged<int, int, byte, Matrix4x4*, void> UniformMatrix4fv;

    /// <summary>Loads the function for each field above by the field's name.</summary>
    public static void Bind()
    {
        foreach (var field in typeof(GL).GetFields().Where(field => !field.IsLiteral))
        {
            nint address = SDL3.SDL_GL_GetProcAddress("gl" + field.Name);
            field.SetValue(null, address != 0 ? address : throw new NotSupportedException($"The graphics driver lacks gl{field.Name}."));
        }
    }

    /// <summary>Creates one object with one of the Gen functions.</summary>
    public static int Make(delegate* unmanaged<int, int*, void> generate)
    {
        int id;
        generate(1, &id);
        return id;
    }

    public static void Switch(int feature, bool on) => (on ? Enable : Disable)(feature);
}
