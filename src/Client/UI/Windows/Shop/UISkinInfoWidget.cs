namespace UI;

/// <summary>A skin with its bonuses, and a button to use it or to get it.</summary>
public sealed class UISkinInfoWidget(SceneObject root) : UIWidgetBase(root)
{
    static readonly string[] plates = ["BG_Green", "BG_Blue", "BG_Purple", "BG_Orange"];

    [PopupField("CastleImg")] Image scenery;
    [PopupField("CastleImg/Icon")] Image castle;
    [PopupField("Desc/Title")] SceneObject title;
    [PopupField("Desc/Title/Text")] Text skinName;
    [PopupField("Desc/Content/property1")] SceneObject owned;
    [PopupField("Desc/Content/property2")] SceneObject used;
    [PopupField("Button")] BtnDescWidget button;

    public void SetData(ShopSkinData? skin)
    {
        if (skin == null) return;

        UIHelper.SetImage(scenery, skin.GetMaxPreview(), "Skin");
        UIHelper.SetImage(castle, skin.GetMaxCityPreview(), "Skin");
        skinName.Value = skin.GetName();
        foreach (var (place, plate) in plates.Index())
            title.Child(plate).Active = place + 1 == skin.cfg?.TittleColour;
        ShowGains(owned, used, skin);
        ShowButton(skin);
    }

    void ShowButton(ShopSkinData skin)
    {
        button.SetRootVisible(!skin.IsServerSelectSkin());
        if (!skin.IsUsable && skin.GetSkinGift() is { } pack)
            button.SetPrice(pack, skin.GetBtnDesc());
        else
            button.SetData(skin.GetBtnDesc());
        button.SetRedData(false);
        button.SetBtnClickCallBack(() => Use(skin), unless: () => skin.IsUsable ? null : skin.UnavailableReason);
    }

    /// <summary>Fills both blocks for a skin: bonuses for owning it, and bonuses for using it.</summary>
    internal static void ShowGains(SceneObject owned, SceneObject used, ShopSkinData? skin)
    {
        ShowBlock(owned, "Title1", "Skin_own_buff_desc", skin?.GetOwnAttrs() ?? [], firstLine: 1);
        ShowBlock(used, "Title2", "Skin_use_buff_desc", skin?.GetUseAttrs() ?? [], firstLine: 4);
    }

    /// <summary>Fills a block with a title and up to three lines. Hides it if there are no bonuses.</summary>
    static void ShowBlock(SceneObject block, string titleNode, string key, List<string> gains, int firstLine)
    {
        const int lines = 3;
        block.Active = gains is not [];
        block.Get<Text>($"{titleNode}/Text").Value = LocalizationMgr.Get(key);
        for (int i = 0; i < lines; i++)
        {
            var line = block.Child($"Text{firstLine + i}");
            line.Active = i < gains.Count;
            line.Get<Text>("Text").Value = gains.ElementAtOrDefault(i) ?? "";
        }
    }

    static void Use(ShopSkinData skin)
    {
        if (skin.isHas)
        {
            ShopSkinMgr.I.ChangeSkinReq(skin);
            return;
        }

        if (ShopSkinMgr.I.FindLoan(skin.id) is { } item)
        {
            ShopSkinMgr.I.Borrow(item);
            return;
        }

        switch (skin.GetSkinGetType())
        {
            case eSkinGetType.GiftBuy:
                GiftMgr.I.Buy(skin.GetSkinGift()!);
                break;

            case eSkinGetType.Event:
                ActivityMgr.ShowFirstOpen(skin.cfg!.GetParam);
                break;

            case eSkinGetType.LevelUnlock:
                TaskUtils.ShowChapter();
                break;

            case eSkinGetType.EraUnlock:
                TaskUtils.JumpToEra(UIEra.eEraWidgetType.Era);
                break;

            case eSkinGetType.Arena:
                HeroGameData.ShowSeasonPrizes();
                break;

            case eSkinGetType.MonthCard:
                ShopMgr.I.OpenGiftPanel(ShopTabEnum.MonthCard);
                break;

            default:
                FloatTips.FloatKey("Skin_manage_tips_03");
                break;
        }
    }
}
