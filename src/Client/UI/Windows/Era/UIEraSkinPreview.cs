namespace UI;

/// <summary>Template references of the skin preview.</summary>
public sealed class UIEraSkinPreviewObjs : UIWidget
{
    public SceneObject Btn_Close, Btn_BGClose, Btn_NextEra, GoArrow, GoItem;
    public UIEra_PreviewContent Content;
}

/// <summary>Preview of the city's look in each era.</summary>
[Popup("Era/UIEraSkinPreview")]
public sealed class UIEraSkinPreview : HistoricPopupLayer
{
    [PopupField("")] UIEraSkinPreviewObjs objs;

    public int MaxIndex => Skins.Count - 1;

    static IReadOnlyList<ShopSkinData> Skins => ShopSkinMgr.I.GetSkinDatas(ShopSkinEnum.externalEraSkin);

    /// <summary>Called when the strip starts to move, and when it has settled.</summary>
    public void ShowArrow(bool hasSettled, int center) => objs.GoArrow.Active = hasSettled && center < MaxIndex;

    protected override void OnLoad()
    {
        objs.Btn_Close.OnClick(() => Close());
        objs.Btn_BGClose.OnClick(() => Close());
        objs.Btn_NextEra.OnEachClick(() => objs.Content.JumpToChild(objs.Content.SelectedIndex + 1));
        foreach (var skin in Skins)
        {
            var card = objs.Content.AddCard(objs.GoItem);
            card.Get<Text>("Name").Value = skin.GetName();
            UIHelper.SetImage(card.Get<Image>("Icon"), skin.GetMaxCityPreview(), "Skin");
        }

        objs.Content.SetGetMaxIndex(() => Skins.Count);
        objs.Content.DragStateChange += ShowArrow;
    }

    protected override void OnPreShown()
    {
        var worn = ShopSkinMgr.I.GetSelectSkinData(ShopSkinEnum.externalEraSkin);
        int wornIndex = Skins.Index().FirstOrDefault(skin => skin.Item == worn).Index;
        objs.Content.JumpToChild(wornIndex);
    }
}
