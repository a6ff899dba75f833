using static Logic.ShopSkinEnum;

namespace UI;

// The picture of the city: a strip of the eras' skins, or one castle alone.
public sealed partial class UIEra_CastleWidget
{
    const string SkinFolder = "Skin";
    const int DefaultBackdrop = 1710001;

    /// <summary>Value of the column Get for skins that come with an era.</summary>
    const int UnlockedByEra = 7;

    /// <summary>
    /// Index of the current skin's card once it has been centred; null when the page opens. The same card isn't centred again, to keep the
    /// player's position.
    /// </summary>
    int? shownCard;

    static IReadOnlyList<ShopSkinData> EraSkins => ShopSkinMgr.I.GetSkinDatas(externalEraSkin);

    void InitSkins()
    {
        var strip = objs.Content;
        foreach (var skin in EraSkins)
            UIHelper.SetImage(strip.AddCard(objs.GoItem).Get<Image>("Icon"), skin.GetMaxCityPreview(), SkinFolder);
        strip.SetGetMaxIndex(() => strip.Cards.Count);
        strip.DragStateChange += ShowArrow;
        objs.BtnLastCastle.OnEachClick(() => strip.JumpToChild(strip.SelectedIndex - 1));
        objs.BtnNextCastle.OnEachClick(() => strip.JumpToChild(strip.SelectedIndex + 1));
        objs.BtnSkin.OnClick(() => ShopSkinMgr.I.OpenShopSkinPanel(externalEraSkin, 0));
        objs.BtnSkinTip.OnClick(() => PopupManager.I.ShowDialog<UIEraSkinPreview>());
    }

    void SetSkinRed() => objs.BtnSkinRed.Active = ShopSkinMgr.I.GetSkinRedCount() > 0;

    void SetCastleIcon()
    {
        var worn = ShopSkinMgr.I.GetSelectSkinData(externalEraSkin);
        var finest = ShopSkinMgr.I.GetEraSkinData(CH<CChapterReward>.RawList().Count - 1);
        objs.BtnSkin.Active = EraSkins.Count > 0;
        objs.BtnSkinTip.Active = worn?.cfg?.Get == UnlockedByEra && worn != finest;
        UIHelper.SetImage(objs.BGIcon, worn?.cfg?.CityLevelUpBG ?? DefaultBackdrop, SkinFolder, asyncMode: false);
        ShowCity(worn);
    }

    /// <summary>
    /// Shows the strip if the current skin comes with an era, or the skin alone if it doesn't. Without any skins, shows the castle of the
    /// player's era.
    /// </summary>
    void ShowCity(ShopSkinData? worn)
    {
        bool isSpecial = worn?.cfg is { CastlePreview: not 0, Get: not UnlockedByEra };
        bool isInStrip = !isSpecial && EraSkins.Count > 0;
        objs.EraSkinRoot.Active = isInStrip;
        objs.CastleIcon.SceneObject.Active = !isInStrip;

        if (isSpecial)
            UIHelper.SetImage(objs.CastleIcon, worn!.GetMaxCityPreview(), SkinFolder);
        else if (isInStrip)
            ScrollToCard(EraSkins.Index().FirstOrDefault(skin => skin.Item == worn).Index);
        else if (CH<CChapterReward>.I(UIEra.Eras.curID) is { } era)
            UIHelper.SetImage(objs.CastleIcon, era.Icon, UIEra.FOLDER_CASTLEICON, asyncMode: false);
    }

    void ScrollToCard(int card)
    {
        if (shownCard != card) objs.Content.JumpToChild(card);
        shownCard = card;
    }

    void ShowArrow(bool hasSettled, int center)
    {
        if (!hasSettled) return;

        objs.BtnLastCastle.Active = center > 0;
        objs.BtnNextCastle.Active = center < objs.Content.Cards.Count - 1;
    }
}
