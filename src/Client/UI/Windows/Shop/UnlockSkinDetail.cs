namespace UI;

public sealed class UnlockSkinDetailData : PopupData
{
    public ShopSkinData? SkinData;
}

/// <summary>A skin for the battlefield, with a button to use it or to go to where it is unlocked.</summary>
[Popup("MainCity/UIMainWorldSkinPop")]
public sealed class UnlockSkinDetail : BasePopup
{
    [PopupField("Root/Top/Unlock")] SceneObject unlockNode;
    [PopupField("Root/Button")] SceneObject btnGa;
    [PopupField("Root/Button/Text")] Text btnText;
    [PopupField("Root/Top")] UISkinInfo skinInfo;

    public override bool DisposeOnClose => true;

    protected override void OnOpenStart()
    {
        if (Data is not UnlockSkinDetailData { SkinData: { } skin }) return;

        unlockNode.Active = !skin.isHas;
        btnText.Value = skin.IsServerSelectSkin() ? LocalizationMgr.Get("Skill_Equip_Status_Text") : FieldSkins.ButtonText(skin);
        btnGa.OnClick(() => FieldSkins.Use(skin), unless: () => skin.IsServerSelectSkin() ? "Skill_Equip_Status_Text" : null);
        skinInfo.SetData(skin);
    }
}

/// <summary>A skin's name, picture and bonuses. Empty texts are hidden and take up no space.</summary>
public sealed class UISkinInfo : Component
{
    public Text nameText, attrText1, attrText2;
    public List<Text> attrTestList1 = [], attrTestList2 = [];
    public Image interBg;

    public void SetData(ShopSkinData skin)
    {
        nameText.Value = skin.GetName();
        Show(attrText1, "Skin_own_buff_desc", attrTestList1, skin.GetOwnAttrs());
        Show(attrText2, "Skin_use_buff_desc", attrTestList2, skin.GetUseAttrs());

        interBg.Enabled = skin.GetSkinType() == ShopSkinEnum.internalSkin;
        if (interBg.Enabled) FieldSkins.ShowPicture(interBg, skin);
    }

    static void Show(Text title, string key, List<Text> lines, List<string> gains)
    {
        title.Value = LocalizationMgr.Get(key);
        title.SceneObject.Active = gains is [_, ..];
        foreach (var (place, line) in lines.Index())
        {
            line.Value = gains.ElementAtOrDefault(place) ?? "";
            line.SceneObject.Active = place < gains.Count;
        }
    }
}
