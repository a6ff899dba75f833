namespace Platform;

/// <summary>A copy of the depth buffer that shaders can read.</summary>
sealed unsafe class DepthTexture : Texture
{
    public DepthTexture(int width, int height) : base(width, height) => Smooth = false;

    /// <summary>Copies the depths of the current target.</summary>
    public void Take()
    {
        Bind(unit: 0);
        GL.CopyTexImage2D(GL.Texture2D, 0, GL.Depth24, 0, 0, Width, Height, 0);
    }

    private protected override void UploadChanges(bool fresh) { }
}
