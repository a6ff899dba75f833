namespace UI;

/// <summary>A page that may also stand in the window of the offers that open by themselves.</summary>
public class UIGiftPopupWidget : Component
{
    public GiftTypeEnum GiftType;
    public int GiftGroup;
    public UIGiftItem? Item;
    public Text? TextCDTime;
}
