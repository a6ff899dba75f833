namespace Platform;

/// <summary>The depths of what has been drawn, for shaders to read.</summary>
sealed unsafe class DepthTexture : Texture
{
    public DepthTexture(int width, int height) : base(width, height) => Smooth = false;

    /// <summary>Copies the depths of the present target.</summary>
    public void Take()
    {
        Bind(unit: 0);
        GL.CopyTexImage2D(GL.Texture2D, 0, GL.Depth24, 0, 0, Width, Height, 0);
    }

    private protected override void UploadChanges(bool fresh) { }
}
