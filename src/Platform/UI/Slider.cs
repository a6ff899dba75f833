namespace Platform;

/// <summary>A value between two ends that follows the pointer, and the arrow keys under it. Not touchable, it is a progress bar.</summary>
public class Slider : DragControl, IScrollHandler
{
    /// <summary>The share of the whole way that a key moves it.</summary>
    const float KeyStep = .05f;

    float current;

    /// <summary>How far from the handle's middle the player holds it, as a share of the whole way.</summary>
    float grip;

    public float Min { get; set => Change(ref field, value); }
    public float Max { get; set => Change(ref field, value); } = 1;

    /// <summary>Only whole numbers.</summary>
    public bool Whole { get; set => Change(ref field, value); }

    /// <summary>Grows from the bottom instead of from the left.</summary>
    public bool Vertical { get; set => Change(ref field, value); }

    /// <summary>Stretched over the reached share of its parent; an image that can fill is filled instead.</summary>
    public RectTransform? FillPart { get; set => Change(ref field, value); }

    /// <summary>Stands at the reached share of its parent.</summary>
    public RectTransform? Handle { get; set => Change(ref field, value); }

    /// <summary>Held between Min and Max.</summary>
    public float Value
    {
        get => current;
        set
        {
            float held = float.IsNaN(value) ? Min : Math.Max(Min, Math.Min(value, Max));
            bool changed = Changes.Apply(ref current, Whole ? MathF.Round(held) : held);
            Show();
            if (!changed) return;

            Wired?.Invoke(current);
            Changed?.Invoke(current);
        }
    }

    /// <summary>Runs inside the assignment, on a real change only.</summary>
    public Action<float>? Changed { get; set; }

    /// <summary>What the template has wired; it stays when code clears Changed.</summary>
    internal Action<float>? Wired { get; set; }

    int Along => Vertical ? Axis.Y : Axis.X;
    float Share => Max > Min ? (current - Min) / (Max - Min) : 0;

    public override void OnPointerDown(PointerData data)
    {
        base.OnPointerDown(data);
        if (!TakesInput || ShareAt(data) is not { } share) return;

        // A handle that is taken off its middle must not jump.
        bool isOnHandle = IsOnHandle(data);
        grip = isOnHandle ? share - Share : 0;
        if (!isOnHandle) OnDrag(data);
    }

    public override void OnDrag(PointerData data)
    {
        if (TakesInput && ShareAt(data) is { } share) Value = float.Lerp(Min, Max, share - grip);
    }

    /// <summary>The wheel belongs to the list around it.</summary>
    bool IScrollHandler.TakesScroll(PointerData data) => false;

    void IScrollHandler.OnScroll(PointerData data) { }

    bool IScrollHandler.Go(Vector2 way, Stride stride)
    {
        float along = Vertical ? way.Y : way.X;
        if (!TakesInput || along == 0 || stride != Stride.Line) return false;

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
        var way = (Handle.Alive ?? FillPart.Alive)?.ParentRect ?? RectTransform;
        return way.ShareAt(data, Along);
    }

    void Show()
    {
        if (FillPart.Alive?.SceneObject.Find<Image>() is { FillFrom: not FillFrom.None } image)
            image.Fill = Share;
        else
            FillPart.Alive?.Span(Along, 0, Share);
        Handle.Alive?.Span(Along, Share, Share);
    }

    void Change<T>(ref T property, T value)
    {
        if (Changes.Apply(ref property, value)) Value = current;
    }
}
