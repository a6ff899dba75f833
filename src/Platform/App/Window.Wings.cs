namespace Platform;

// The wings: decoration on both sides of the game in a wide window.
static unsafe partial class Window
{
    static Drawing? wing;
    static RenderTexture? wingPicture;

    /// <summary>Sets the picture for the left side of the game. The right side shows its mirror image.</summary>
    public static void SetWing(Drawing drawing) => wing = drawing;

    /// <summary>Draws the wings on both sides of the pages. Anything that fills a wide screen covers them.</summary>
    public static void AddWings(RenderTexture screen)
    {
        int room = (int)MathF.Ceiling((Screen.SideMargin - Screen.ExtraWidth / 2) * Screen.Height / Screen.DesignHeight);
        if (room < 1 || WingFor(screen.Height) is not { } picture) return;

        // The picture's inner edge touches the pages. On a narrow screen, its outer edge is cut off.
        int shown = Math.Min(room, picture.Width);
        Rect part = new(picture.Width - shown, 0, shown, picture.Height);
        picture.CopyInto(screen, part, new(room - shown, 0, shown, screen.Height));
        picture.CopyInto(screen, part, new(screen.Width - room + shown, 0, -shown, screen.Height));
    }

    /// <summary>Fills the parts of the window beside the game.</summary>
    static void ShowWings(Rect game)
    {
        if (WingFor(Screen.Height) is not { } picture) return;

        // The picture's inner edge always touches the game. In a narrow window, its outer edge is cut off.
        int right = (int)PixelSize.X;
        int height = (int)PixelSize.Y;
        int room = (int)game.X;
        int outer = Math.Max(0, picture.Width - room * picture.Height / height);
        picture.BindAsTarget();
        GL.BindFramebuffer(GL.DrawFramebuffer, 0);
        GL.BlitFramebuffer(outer, 0, picture.Width, picture.Height, 0, 0, room, height, GL.ColorBit, GL.Linear);
        GL.BlitFramebuffer(outer, 0, picture.Width, picture.Height, right, 0, (int)game.Max.X, height, GL.ColorBit, GL.Linear);
    }

    /// <summary>Rasterised again for every new height. While the window is being resized, the last picture is stretched.</summary>
    static RenderTexture? WingFor(int height)
    {
        if (wing == null || wingPicture?.Height == height || (wingPicture != null && !IsSettled))
            return wingPicture;

        wingPicture?.DestroyNow();
        var drawn = wing.Rasterise((int)(height * wing.View.Width / wing.View.Height), height).ToTexture();
        wingPicture = new(drawn.Width, drawn.Height);
        Painter.Blit(wingPicture, drawn, material: null, pass: 0);
        drawn.DestroyNow();
        return wingPicture;
    }
}
