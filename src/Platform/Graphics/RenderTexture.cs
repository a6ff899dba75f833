using SkiaSharp;

namespace Platform;

/// <summary>A texture that cameras draw to. It stays transparent if there is no window.</summary>
public sealed unsafe class RenderTexture : Texture
{
    const int MaxPooled = 8;

    static readonly List<RenderTexture> pool = [];

    readonly bool hasDepth;
    GpuObject? framebuffer, depthAndStencil;

    /// <param name="depthBits">Any positive value adds the depth and stencil buffers needed for solid meshes and shape masks.</param>
    public RenderTexture(int width, int height, int depthBits = 0) : base(width, height) => hasDepth = depthBits > 0;

    /// <summary>
    /// Returns a temporary texture, which may still contain whatever its last user drew. Give it back with <see cref="Return"/>.
    /// </summary>
    public static RenderTexture Rent(int width, int height, int depthBits = 0)
    {
        for (int i = pool.Count - 1; i >= 0; i--)
        {
            var spare = pool[i];
            if (spare == null || (spare.Width, spare.Height, spare.hasDepth) != (width, height, depthBits > 0))
                continue;

            pool.RemoveAt(i);
            spare.Smooth = true;
            spare.Repeat = false;
            return spare;
        }

        return new(width, height, depthBits);
    }

    public void Return()
    {
        if (!pool.Contains(this)) pool.Add(this);
        if (pool.Count <= MaxPooled) return;

        pool[0].DestroyNow();
        pool.RemoveAt(0);
    }

    /// <summary>Destroys all spare textures. After the screen size has changed, most of them have the wrong size.</summary>
    internal static void ClearPool()
    {
        foreach (var spare in pool) spare.Alive?.DestroyNow();
        pool.Clear();
    }

    /// <summary>
    /// Stretches this texture over the target. Pass -1 runs all passes of the material, each on the result of the previous one.
    /// </summary>
    public void CopyTo(RenderTexture target, Material? through = null, int pass = -1)
    {
        if (!Window.IsOpen) return;

        int first = Math.Max(pass, 0);
        int last = pass >= 0 || through == null ? first : through.Shader.Passes.Length - 1;
        var source = this;
        for (int i = first; i <= last; i++)
        {
            // A texture can't be read and written at the same time.
            var into = i == last && source != target ? target : Rent(target.Width, target.Height);
            Painter.Blit(into, source, through, i);
            if (source != this) source.Return();
            source = into;
        }

        if (source == target) return;

        Painter.Blit(target, source, material: null, pass: 0);
        source.Return();
    }

    /// <summary>Copies a part of this texture to an area of the target. If the area has a negative width, the copy is mirrored.</summary>
    internal void CopyInto(RenderTexture target, Rect part, Rect area)
    {
        // Binding creates the framebuffers if necessary.
        target.BindAsTarget();
        BindAsTarget();
        GL.BindFramebuffer(GL.DrawFramebuffer, target.framebuffer!.Id);
        GL.BlitFramebuffer(
            (int)part.X, (int)part.Y, (int)part.Max.X, (int)part.Max.Y, (int)area.X, (int)area.Y, (int)area.Max.X, (int)area.Max.Y,
            GL.ColorBit, GL.Linear);
        target.BindAsTarget();
    }

    public Texture Read(Rect? part = null)
    {
        var area = part ?? new(0, 0, Width, Height);
        var texture = new Texture((int)area.Width, (int)area.Height);
        byte[] rgba = new byte[4 * texture.Width * texture.Height];
        ReadInto(rgba, (int)area.X, (int)area.Y, texture.Width, texture.Height);
        texture.SetPixels(rgba);
        return texture;
    }

    public override void GetPixels(Span<byte> rgba) => ReadInto(rgba[..(4 * Width * Height)], 0, 0, Width, Height);

    internal void BindAsTarget()
    {
        int texture = Bind(unit: 0);
        bool isFresh = framebuffer == null;
        framebuffer ??= GpuObject.Framebuffer();
        GL.BindFramebuffer(GL.Framebuffer, framebuffer.Id);
        if (isFresh) GL.FramebufferTexture2D(GL.Framebuffer, GL.ColorAttachment, GL.Texture2D, texture, 0);
    }

    /// <summary>Adds the depth and stencil buffers, if they were requested and don't exist yet.</summary>
    internal void AddDepth()
    {
        if (!hasDepth || depthAndStencil != null) return;

        depthAndStencil = GpuObject.Renderbuffer();
        GL.BindRenderbuffer(GL.Renderbuffer, depthAndStencil.Id);
        GL.RenderbufferStorage(GL.Renderbuffer, GL.Depth24Stencil8, Width, Height);
        GL.FramebufferRenderbuffer(GL.Framebuffer, GL.DepthStencilAttachment, GL.Renderbuffer, depthAndStencil.Id);
    }

    internal override void ReleaseResources()
    {
        base.ReleaseResources();
        GpuObject.Free(ref framebuffer);
        GpuObject.Free(ref depthAndStencil);
    }

    void ReadInto(Span<byte> rgba, int x, int y, int width, int height)
    {
        if (!Window.IsOpen)
        {
            rgba.Clear();
            return;
        }

        BindAsTarget();
        var format = new SKImageInfo(width, height, SKColorType.Rgba8888, SKAlphaType.Premul);
        fixed (byte* drawn = new byte[rgba.Length], straight = rgba)
        {
            GL.ReadPixels(x, y, width, height, GL.Rgba, GL.UnsignedByte, drawn);
            using var premultiplied = new SKPixmap(format, (nint)drawn);
            premultiplied.ReadPixels(format.WithAlphaType(SKAlphaType.Unpremul), (nint)straight, format.RowBytes);
        }
    }
}
