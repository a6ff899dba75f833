namespace UI;

/// <summary>Template references of a page of packs.</summary>
public class UIGiftPopupWidget : Component
{
    public GiftTypeEnum GiftType;
    public int GiftGroup;
    public UIGiftItem? Item;
    public Text? TextCDTime;
}
