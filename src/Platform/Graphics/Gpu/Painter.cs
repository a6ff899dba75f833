namespace Platform;

enum StencilMode { Test, Push, Pop }

/// <summary>
/// Draws to one target at a time. Consecutive quads with the same texture, material and shader values are batched; buffers are drawn
/// directly. All colours are premultiplied with alpha before blending, so that a single blend mode works for everything.
/// </summary>
static unsafe class Painter
{
    /// <summary>Maximum distance of objects from the plane z = 0 if pixels are the world coordinates.</summary>
    const float FlatDepth = 1e5f;

    static readonly ShaderKey useClipRect = "_UseClipRect", clipRect = "_ClipRect", writesDepth = "_ZWrite";
    static readonly QuadBuffer stream = new();
    static Vertex[] gathered = new Vertex[4096];
    static int gatheredCount;
    static Look gatheredLook;

    static RenderTexture target = null!;
    static DepthTexture? depths;
    static Matrix4x4 worldToClip;

    /// <summary>Bit mask of the buffers cleared since <see cref="Begin"/>: depth, stencil or both.</summary>
    static int cleared;

    /// <summary>Whether a mask is being opened or closed, so that no colours are written.</summary>
    static bool masking;

    /// <summary>Limits drawing to a part of the target, in its pixels; null for all of it.</summary>
    public static Rect? Clip
    {
        get;
        set
        {
            if (field == value) return;

            Flush();
            field = value;
            Scissor(value);
        }
    }

    public static Vector2 TargetSize => new(target.Width, target.Height);

    /// <summary>Counted since the program started; never reset.</summary>
    public static int DrawCalls { get; private set; }

    /// <inheritdoc cref="DrawCalls"/>
    public static long Triangles { get; private set; }

    /// <summary>Starts drawing to a target with a camera's matrix. Without one, world coordinates are the target's pixels.</summary>
    public static void Begin(RenderTexture into, Matrix4x4? view = null, Color? background = null)
    {
        Flush();
        target = into;
        worldToClip = view
            ?? Matrix4x4.CreateScale(2f / into.Width, 2f / into.Height, 1 / FlatDepth) * Matrix4x4.CreateTranslation(-1, -1, 0);
        Clip = null;
        cleared = 0;
        Stencil(StencilMode.Test, 0);

        into.BindAsTarget();
        GL.Viewport(0, 0, into.Width, into.Height);
        GL.Enable(GL.Blend);
        GL.BlendFunc(GL.One, GL.OneMinusSourceAlpha);
        GL.FrontFace(GL.Clockwise);
        GL.DepthFunc(GL.LessOrEqual);
        if (background is not { } color) return;

        GL.ClearColor(color.R * color.A, color.G * color.A, color.B * color.A, color.A);
        GL.Clear(GL.ColorBit);
    }

    public static void End()
    {
        Flush();
        Clip = null;
    }

    public static Vector2 ToPixels(Vector3 worldPoint)
    {
        var clip = Vector4.Transform(worldPoint, worldToClip);
        return (clip.AsVector2() / clip.W + Vector2.One) / 2 * TargetSize;
    }

    /// <summary>Returns room for quads in world space, with four vertices each. It must be filled before the next call.</summary>
    public static Span<Vertex> AllocateQuads(int count, Texture? texture, Material? material = null, ShaderValues? own = null)
    {
        var look = new Look(texture, material, own);
        if (look != gatheredLook) Flush();
        gatheredLook = look;

        int start = gatheredCount;
        gatheredCount += 4 * count;
        if (gatheredCount > gathered.Length) Array.Resize(ref gathered, 2 * gatheredCount);
        return gathered.AsSpan(start, 4 * count);
    }

    /// <summary>
    /// Draws some quads of a buffer. A missing texture is taken from the shader values or the material. A missing material is replaced by
    /// the default one.
    /// </summary>
    public static void Draw(
        QuadBuffer buffer, int firstQuad, int quads, in Matrix4x4 localToWorld, Texture? texture, Material? material,
        ShaderValues? own = null)
    {
        Flush();
        Submit(buffer, 6 * firstQuad, 6 * quads, localToWorld, worldToClip, new(texture, material, own));
    }

    public static void Draw(
        TriangleBuffer buffer, int firstIndex, int indices, in Matrix4x4 localToWorld, Material? material, ShaderValues? own)
    {
        Flush();
        Submit(buffer, firstIndex, indices, localToWorld, worldToClip, new(null, material, own));
    }

    /// <summary>Replaces the whole target with a texture, drawn with one pass of a material.</summary>
    public static void Blit(RenderTexture into, Texture source, Material? material, int pass)
    {
        Begin(into, background: Color.Clear);
        Span<Vertex> quad = stackalloc Vertex[4];
        Vertex.Quad(quad, new(-1, -1, 0), new(2, 0, 0), new(0, 2, 0), new(0, 0, 1, 1), uint.MaxValue);
        stream.Upload(quad);
        Submit(stream, 0, 6, Matrix4x4.Identity, Matrix4x4.Identity, new(source, material, null), pass);
    }

    /// <summary>
    /// Sets up shape masks. Shapes drawn with Push open the mask of the given depth, starting at 1. With Test, drawing is only visible
    /// inside it, and shapes drawn with Pop close it again. Test with depth 0 turns masking off.
    /// </summary>
    public static void Stencil(StencilMode mode, int depth)
    {
        Flush();
        if (mode == StencilMode.Push) ClearOnce(GL.StencilBit);

        masking = mode != StencilMode.Test;
        byte colors = (byte)(masking ? 0 : 1);
        GL.ColorMask(colors, colors, colors, colors);

        int openMasks = mode == StencilMode.Push ? depth - 1 : depth;
        int change = mode switch
        {
            StencilMode.Push => GL.Increase,
            StencilMode.Pop => GL.Decrease,
            _ => GL.Keep,
        };
        GL.Switch(GL.StencilTest, masking || depth > 0);
        GL.StencilFunc(GL.Equal, openMasks, 0xFF);
        GL.StencilOp(GL.Keep, GL.Keep, change);
    }

    /// <summary>Copies the depths drawn so far to a texture that all shaders can read.</summary>
    public static void CopyDepth()
    {
        Flush();
        SetDepth(DepthUse.Solid);
        if (depths.Alive is not { } depthBuffer || depthBuffer.Width != target.Width || depthBuffer.Height != target.Height)
        {
            depths.Alive?.DestroyNow();
            depthBuffer = new(target.Width, target.Height);
            depths = depthBuffer;
            Shader.Global.Set("_CameraDepthTexture", depthBuffer);
        }

        depthBuffer.Take();
    }

    static void Flush()
    {
        if (gatheredCount == 0) return;

        int count = gatheredCount;
        gatheredCount = 0;
        stream.Upload(gathered.AsSpan(0, count));
        Submit(stream, 0, count / 4 * 6, Matrix4x4.Identity, worldToClip, gatheredLook);
    }

    static void Submit(
        VertexBuffer buffer, int firstIndex, int indices, in Matrix4x4 toWorld, in Matrix4x4 toClip, in Look look, int pass = 0)
    {
        var material = masking ? Material.Cutout : look.Material.Alive ?? Material.Default;
        var texture = look.Texture ?? look.Own?.GetTexture(ShaderKey.MainTexture) ?? material.MainTexture ?? Texture.White;
        material.Shader.Passes[pass].Use(toWorld * toClip, toWorld, texture, material, look.Own);

        SetDepth(material.Shader.Depth);
        bool leavesDepth = look.Own is { } own && own.Has(writesDepth) && own.GetFloat(writesDepth) == 0;
        if (leavesDepth) GL.DepthMask(0);

        var window = OwnClip(look.Own) ?? OwnClip(material.Values);
        if (window != null) Scissor(window);
        buffer.DrawTriangles(firstIndex, indices);
        if (window != null) Scissor(Clip);

        DrawCalls++;
        Triangles += indices / 3;
    }

    /// <summary>Sets how the depth buffer is used. Nothing is tested against it before it has been cleared.</summary>
    static void SetDepth(DepthUse use)
    {
        bool solid = use == DepthUse.Solid;
        GL.DepthMask((byte)(solid ? 1 : 0));
        if (solid) ClearOnce(GL.DepthBit);
        GL.Switch(GL.DepthTest, IsCleared(GL.DepthBit) && use != DepthUse.None);
        GL.Switch(GL.CullFace, solid);
    }

    static bool IsCleared(int buffer) => (cleared & buffer) != 0;

    /// <summary>Clears a buffer before its first use since <see cref="Begin"/>.</summary>
    static void ClearOnce(int buffer)
    {
        if (IsCleared(buffer)) return;

        target.AddDepth();
        Scissor(null);
        GL.Clear(buffer);
        Scissor(Clip);
        cleared |= buffer;
    }

    /// <summary>
    /// The clipping rectangle in pixels of the target, or null. The shader values hold it as left, bottom, right and top in world space.
    /// </summary>
    static Rect? OwnClip(ShaderValues? values)
    {
        if (values == null || values.GetFloat(useClipRect) == 0) return null;

        var edges = values.GetVector(clipRect);
        return Rect.Between(ToPixels(new(edges.X, edges.Y, 0)), ToPixels(new(edges.Z, edges.W, 0)));
    }

    static void Scissor(Rect? area)
    {
        GL.Switch(GL.ScissorTest, area != null);
        if (area is not { } rect) return;

        var min = Vector2.Clamp(Vector2.Round(rect.Min), Vector2.Zero, TargetSize);
        var max = Vector2.Clamp(Vector2.Round(rect.Max), min, TargetSize);
        GL.Scissor((int)min.X, (int)min.Y, (int)(max.X - min.X), (int)(max.Y - min.Y));
    }

    /// <summary>What quads must have in common to be drawn in one batch. Own holds the values of a single renderer.</summary>
    readonly record struct Look(Texture? Texture, Material? Material, ShaderValues? Own);
}
