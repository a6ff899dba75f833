namespace UI;

/// <summary>How the city will look in the coming eras.</summary>
[Popup("Era/UIEraSkinPreview")]
public sealed class UIEraSkinPreview : HistoricPopupLayer
{
    [PopupField("")] UIEraSkinPreviewObjs _objs;

    int _targetIndex;

    public int MaxIndex => Skins.Count - 1;

    static IReadOnlyList<ShopSkinData> Skins => ShopSkinMgr.I.GetSkinDatas(ShopSkinEnum.externalEraSkin);

    /// <summary>The strip has begun to move, or has come to rest.</summary>
    public void ShowArrow(bool show, int center)
    {
        if (show) _targetIndex = center;
        _objs.GoArrow.Active = show && center < MaxIndex;
    }

    protected override void OnLoad()
    {
        _objs.Btn_Close.OnClick(() => Close());
        _objs.Btn_BGClose.OnClick(() => Close());
        _objs.Btn_NextEra.OnClick(() => _objs.Content.JumpToChild(_targetIndex + 1));
        foreach (var skin in Skins)
        {
            var card = _objs.Content.AddCard(_objs.GoItem);
            card.Get<Text>("Name").Value = skin.GetName();
            UIHelper.SetImage(card.Get<Image>("Icon"), skin.GetMaxCityPreview(), "Skin");
        }
        _objs.Content.SetGetMaxIndex(() => Skins.Count);
        _objs.Content.DragStateChange += ShowArrow;
    }

    protected override void OnPreShown()
    {
        var worn = ShopSkinMgr.I.GetSelectSkinData(ShopSkinEnum.externalEraSkin);
        _objs.Content.JumpToChild(Math.Max(0, Skins.Index().FirstOrDefault(skin => skin.Item == worn).Index));
    }
}
