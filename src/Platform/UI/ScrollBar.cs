namespace Platform;

/// <summary>Shows and moves the place of a scroll area.</summary>
public class ScrollBar : DragControl
{
    const float LeastShare = .08f;

    /// <summary>Where the player holds the handle: a share of the bar, from the handle's start.</summary>
    float grip;

    /// <summary>0 = left or bottom, 1 = right or top.</summary>
    public float Value { get; set => Change(ref field, Math.Clamp(value, 0, 1)); }

    /// <summary>How much of the content is in view.</summary>
    public float Share { get; set => Change(ref field, Math.Clamp(value, 0, 1)); } = 1;

    public bool Vertical { get; set => Change(ref field, value); }

    /// <summary>Moves inside its parent.</summary>
    public RectTransform? Handle { get; set => Change(ref field, value); }

    /// <summary>The scroll area switches the bar off while there is nothing to scroll.</summary>
    public bool AutoHide { get; set; } = true;

    /// <summary>Raised when the player moves the bar.</summary>
    internal Action<float>? Dragged { get; set; }

    int Along => Vertical ? Axis.Y : Axis.X;
    float Length => Math.Max(Share, LeastShare);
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
        if (!TakesInput || Length >= 1 || ShareAt(data) is not { } share) return;

        Value = (share - grip) / (1 - Length);
        Dragged?.Invoke(Value);
    }

    float? ShareAt(PointerData data) => (Handle.Alive?.ParentRect ?? RectTransform).ShareAt(data, Along);

    void Change<T>(ref T property, T value)
    {
        if (Changes.Apply(ref property, value)) Handle.Alive?.Span(Along, Start, Start + Length);
    }
}
