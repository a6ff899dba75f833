namespace Platform;

/// <summary>The position of a picture's pixels on a texture.</summary>
readonly record struct Sheet(Texture Page, Rect Uv)
{
    public static Sheet Of(Texture page, Rect part) =>
        new(page, new(part.X / page.Width, part.Y / page.Height, part.Width / page.Width, part.Height / page.Height));
}
