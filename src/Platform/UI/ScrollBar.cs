namespace Platform;

/// <summary>Shows and changes the position of a scroll area.</summary>
public class ScrollBar : DragControl
{
    const float MinShare = .08f;

    /// <summary>The point at which the player holds the handle, measured from its start, as a fraction of the bar.</summary>
    float grip;

    /// <summary>0 is left or bottom, 1 is right or top.</summary>
    public float Value { get; set => Change(ref field, Math.Clamp(value, 0, 1)); }

    /// <summary>The visible fraction of the content.</summary>
    public float Share { get; set => Change(ref field, Math.Clamp(value, 0, 1)); } = 1;

    public bool Vertical { get; set => Change(ref field, value); }

    /// <summary>The handle, which moves within its parent.</summary>
    public RectTransform? Handle { get; set => Change(ref field, value); }

    /// <summary>Whether the scroll area hides the bar while there is nothing to scroll.</summary>
    public bool AutoHide { get; set; } = true;

    /// <summary>Raised when the player moves the bar.</summary>
    internal Action<float>? Dragged { get; set; }

    int MainAxis => Vertical ? Axis.Y : Axis.X;
    float Length => Math.Max(Share, MinShare);
    float Start => Value * (1 - Length);

    public override void OnPointerDown(PointerData data)
    {
        base.OnPointerDown(data);
        if (ShareAt(data) is not { } share) return;

        grip = share >= Start && share <= Start + Length ? share - Start : Length / 2;
        OnDrag(data);
    }

    public override void OnDrag(PointerData data)
    {
        if (!AcceptsInput || Length >= 1 || ShareAt(data) is not { } share) return;

        Value = (share - grip) / (1 - Length);
        Dragged?.Invoke(Value);
    }

    float? ShareAt(PointerData data) => (Handle.Alive?.ParentRect ?? RectTransform).ShareAt(data, MainAxis);

    void Change<T>(ref T property, T value)
    {
        if (Changes.Apply(ref property, value)) Handle.Alive?.SetAnchors(MainAxis, Start, Start + Length);
    }
}
