namespace UI;

[Later("Shop")]
public sealed class UIGiftShortcut : Component
{
    public CR8GiftLableNew? getData() => null;
}
