/*
 * Builds an OpenGL program from a fixed vertex shader and a given fragment shader, and sets its
 * uniforms for drawing. The first Use compiles and links the sources, then asks which uniforms are
 * active and remembers their locations and texture units. Each Use activates the program and looks
 * up a current value for every remembered uniform. It needs a current OpenGL context, and the draw
 * call has to come before another program is activated.
 */
using System.Text;

namespace Platform;

/// <summary>One program of a shader, compiled on first use. All uniforms are vec4, mat4 or textures.</summary>
/// <param name="placing">The statements that compute the position of a vertex.</param>
sealed unsafe class ShaderPass(string fragment, string placing = ShaderPass.DefaultPlacing)
{
    const string DefaultPlacing = "gl_Position = toClip * vec4(position, 1);";

    /// <summary>
    /// inQuad relies on the order of a quad's vertices: numbers 0, 1, 2 and 3 give (0,0), (0,1),
    /// (1,1) and (1,0), and 4 starts over at (0,0). So each quad must start at a multiple of four.
    /// </summary>
    const string VertexSource = """
        #version 330
        layout(location = 0) in vec3 position;
        layout(location = 1) in vec2 corner;
        layout(location = 2) in vec4 color;
        uniform mat4 toClip, toWorld, _PlanarShadowProjectionMatrix;
        uniform vec4 _MainTex_ST, _Color, _TintColor, _Pixel, _Alpha, _FadeAlpha;
        out vec2 uv, inQuad;
        out vec3 place;
        out vec4 tint, vertexTint;
        vec4 premultiplied(vec4 c) { return vec4(c.rgb * c.a, c.a); }
        void main()
        {
            place = (toWorld * vec4(position, 1)).xyz;
            uv = corner * _MainTex_ST.xy + _MainTex_ST.zw;
            inQuad = vec2(gl_VertexID >> 1 & 1, gl_VertexID + 1 >> 1 & 1);
            float alpha = _Alpha.x * _FadeAlpha.x;
            tint = premultiplied(color * _Color * _TintColor) * alpha;
            vertexTint = premultiplied(color) * alpha;
            PLACE
        }

        """;

    const string FragmentHead = """
        #version 330
        uniform sampler2D _MainTex;
        in vec2 uv, inQuad;
        in vec3 place;
        in vec4 tint, vertexTint;
        out vec4 pixel;

        """;

    /// <summary>0 until it is compiled.</summary>
    int program;

    int toClipLocation;

    /// <summary>-1 if the program doesn't use it.</summary>
    int toWorldLocation = -1;
    Uniform[] uniforms = [];

    /// <summary>
    /// Activates this program. A renderer's own values take precedence over those of the material, and those over global ones.
    /// </summary>
    public void Use(Matrix4x4 toClip, Matrix4x4 toWorld, Texture main, Material material, ShaderValues? own)
    {
        if (program == 0) Compile();

        GL.UseProgram(program);
        // Not transposed: Matrix4x4 stores rows for row vectors, which OpenGL reads as columns for
        // column vectors.
        GL.UniformMatrix4fv(toClipLocation, 1, 0, &toClip);
        if (toWorldLocation >= 0) GL.UniformMatrix4fv(toWorldLocation, 1, 0, &toWorld);
        // By reference, so that the value remembered below ends up in the array.
        foreach (ref var uniform in uniforms.AsSpan())
        {
            var values = Shader.Global;
            if (own != null && own.Has(uniform.Key))
                values = own;
            else if (material.Values.Has(uniform.Key))
                values = material.Values;

            if (uniform.TextureUnit >= 0)
            {
                // Bound at every use, since each program numbers its texture units from 0 and so
                // shares them with others.
                var texture = uniform.Key == ShaderKey.MainTexture ? main : values.GetTexture(uniform.Key);
                (texture.Alive ?? Texture.White).Bind(uniform.TextureUnit);
            }
            else if (uniform.IsMatrix)
            {
                var matrix = values.GetMatrix(uniform.Key);
                GL.UniformMatrix4fv(uniform.Location, 1, 0, &matrix);
            }
            else if (values.GetVector(uniform.Key) is var value && value != uniform.Value)
            {
                // A program keeps its uniforms while others are active, so only a changed vector
                // is sent. Linking sets them to zero, which matches the initial Value here.
                uniform.Value = value;
                GL.Uniform4fv(uniform.Location, 1, &value);
            }
        }
    }

    void Compile()
    {
        program = GL.CreateProgram();
        // Replace is case-sensitive, so the variable place stays untouched.
        string complaints = Attach(GL.VertexShader, VertexSource.Replace("PLACE", placing))
            + Attach(GL.FragmentShader, FragmentHead + fragment);
        GL.LinkProgram(program);
        int linked;
        // Linking also fails if either shader didn't compile, so one check covers both.
        GL.GetProgramiv(program, GL.LinkStatus, &linked);
        if (linked == 0)
            throw new InvalidOperationException($"A shader can't be compiled: {complaints}\n{fragment}");

        // Uniform1i in FindUniforms affects the active program, so it has to be this one.
        GL.UseProgram(program);
        FindUniforms();
    }

    string Attach(int kind, string source)
    {
        int shader = GL.CreateShader(kind);
        // ASCII encoding yields one byte per char, so this is also the length in bytes.
        int length = source.Length;
        fixed (byte* text = Encoding.ASCII.GetBytes(source)) GL.ShaderSource(shader, 1, &text, &length);
        GL.CompileShader(shader);
        GL.AttachShader(program, shader);

        byte* complaints = stackalloc byte[1024];
        GL.GetShaderInfoLog(shader, 1024, &length, complaints);
        // Only marks the shader for deletion; it survives while attached, so linking still works.
        GL.DeleteShader(shader);
        return Encoding.ASCII.GetString(complaints, length);
    }

    void FindUniforms()
    {
        List<Uniform> found = [];
        int textures = 0;
        byte* text = stackalloc byte[128];
        int count;
        GL.GetProgramiv(program, GL.ActiveUniforms, &count);
        for (int i = 0; i < count; i++)
        {
            int length, size, type;
            GL.GetActiveUniform(program, i, 128, &length, &size, &type, text);
            string name = Encoding.ASCII.GetString(text, length);
            int location = GL.GetUniformLocation(program, text);
            // Samplers get units in the order found, such as 0 and 1 for two of them. The program
            // keeps this assignment, so Use only binds textures.
            int unit = type == GL.Sampler2D ? textures++ : -1;
            if (unit >= 0) GL.Uniform1i(location, unit);

            if (name == "toClip")
                toClipLocation = location;
            else if (name == "toWorld")
                toWorldLocation = location;
            else
                found.Add(new(name, location, unit, type == GL.Matrix4, default));
        }

        uniforms = [.. found];
    }

    record struct Uniform(ShaderKey Key, int Location, int TextureUnit, bool IsMatrix, Vector4 Value);
}
