namespace Platform;

/// <summary>
/// Changes a value between two limits with the pointer, or with the arrow keys while the pointer is over it. If not Touchable, it is a
/// progress bar.
/// </summary>
public class Slider : DragControl, IScrollHandler
{
    /// <summary>How far a key moves it, as a fraction of the whole range. With <see cref="Whole"/>, a key moves it by 1.</summary>
    const float KeyStep = .05f;

    float current;

    /// <summary>Distance between the handle's centre and the point where the player holds it, as a fraction of the whole range.</summary>
    float grip;

    public float Min { get; set => Change(ref field, value); }
    public float Max { get; set => Change(ref field, value); } = 1;

    /// <summary>Whether only whole numbers are allowed.</summary>
    public bool Whole { get; set => Change(ref field, value); }

    /// <summary>Whether it runs from bottom to top instead of from left to right.</summary>
    public bool Vertical { get; set => Change(ref field, value); }

    /// <summary>Extends over the reached fraction of its parent. If it is an image with FillFrom, its Fill is set instead.</summary>
    public RectTransform? FillPart { get; set => Change(ref field, value); }

    /// <summary>Positioned at the reached fraction of its parent.</summary>
    public RectTransform? Handle { get; set => Change(ref field, value); }

    /// <summary>Clamped between Min and Max.</summary>
    public float Value
    {
        get => current;
        set
        {
            float clamped = float.IsNaN(value) ? Min : Math.Max(Min, Math.Min(value, Max));
            bool changed = Changes.Apply(ref current, Whole ? MathF.Round(clamped) : clamped);
            Show();
            if (!changed) return;

            TemplateHandler?.Invoke(current);
            Changed?.Invoke(current);
        }
    }

    /// <summary>Called while Value is being set, but only if it actually changes.</summary>
    public Action<float>? Changed { get; set; }

    /// <summary>The handler set by the template. It remains if code clears Changed.</summary>
    internal Action<float>? TemplateHandler { get; set; }

    int MainAxis => Vertical ? Axis.Y : Axis.X;
    float Share => Max > Min ? (current - Min) / (Max - Min) : 0;

    public override void OnPointerDown(PointerData data)
    {
        base.OnPointerDown(data);
        if (!AcceptsInput || ShareAt(data) is not { } share) return;

        // If the player doesn't grab the handle exactly at its centre, it must not jump.
        bool isOnHandle = IsOnHandle(data);
        grip = isOnHandle ? share - Share : 0;
        if (!isOnHandle) OnDrag(data);
    }

    public override void OnDrag(PointerData data)
    {
        if (AcceptsInput && ShareAt(data) is { } share) Value = float.Lerp(Min, Max, share - grip);
    }

    /// <summary>The wheel always scrolls the list around the slider.</summary>
    bool IScrollHandler.AcceptsScroll(PointerData data) => false;

    void IScrollHandler.OnScroll(PointerData data) { }

    bool IScrollHandler.Go(Vector2 way, Stride stride)
    {
        float along = Vertical ? way.Y : way.X;
        if (!AcceptsInput || along == 0 || stride != Stride.Line) return false;

        Value += along * (Whole ? 1 : KeyStep * (Max - Min));
        return true;
    }

    internal override void OnRunningChanged()
    {
        base.OnRunningChanged();
        Show();
    }

    bool IsOnHandle(PointerData data) =>
        Handle != null && Handle.ScreenToLocal(data.Position, data.Camera, out var point) && Handle.Rect.Contains(point);

    float? ShareAt(PointerData data)
    {
        var track = (Handle.Alive ?? FillPart.Alive)?.ParentRect ?? RectTransform;
        return track.ShareAt(data, MainAxis);
    }

    void Show()
    {
        if (FillPart.Alive?.SceneObject.Find<Image>() is { FillFrom: not FillFrom.None } image)
            image.Fill = Share;
        else
            FillPart.Alive?.SetAnchors(MainAxis, 0, Share);
        Handle.Alive?.SetAnchors(MainAxis, Share, Share);
    }

    void Change<T>(ref T property, T value)
    {
        if (Changes.Apply(ref property, value)) Value = current;
    }
}
