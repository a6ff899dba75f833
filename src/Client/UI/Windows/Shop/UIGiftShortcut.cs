namespace UI;

/// <summary>Marks a button of the main screen as the shortcut to a page of the gift centre.</summary>
public sealed class UIGiftShortcut : Component
{
    public ShopTabEnum type;

    public CR8GiftLableNew? getData() => CH<CR8GiftLableNew>.I((int)type);
}
