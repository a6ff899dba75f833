using SkiaSharp;

namespace Platform;

/// <summary>Placeholder for a missing or broken picture, made conspicuous so that nobody mistakes it for art.</summary>
sealed class MissingDrawing : Drawing
{
    public MissingDrawing()
    {
        Box = new(0, 0, 96, 96);
        View = Box;
    }

    public static void Paint(SKCanvas canvas, Rect box)
    {
        using var paint = new SKPaint { Color = SKColors.Magenta, IsAntialias = true };
        canvas.DrawRect(box.X, box.Y, box.Width, box.Height, paint);
        paint.Color = SKColors.White;
        paint.StrokeWidth = Math.Min(box.Width, box.Height) / 12;
        Vector2 min = box.Min + box.Size / 5, max = box.Max - box.Size / 5;
        canvas.DrawLine(min.X, min.Y, max.X, max.Y, paint);
        canvas.DrawLine(min.X, max.Y, max.X, min.Y, paint);
    }

    protected override void Paint(SKCanvas canvas) => Paint(canvas, Box);
}
