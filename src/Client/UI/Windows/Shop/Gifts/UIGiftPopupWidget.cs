namespace UI;

/// <summary>A page that can also be used in the window for offers that open automatically.</summary>
public class UIGiftPopupWidget : Component
{
    public GiftTypeEnum GiftType;
    public int GiftGroup;
    public UIGiftItem? Item;
    public Text? TextCDTime;
}
