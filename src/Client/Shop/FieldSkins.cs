namespace Logic;

/// <summary>The skins of the battlefield, and how windows display them.</summary>
public static class FieldSkins
{
    /// <summary>Time that the clouds need to cover the screen, in seconds.</summary>
    const float CloudCoverSeconds = 1;

    /// <summary>Type of task that leads to the stages.</summary>
    const int StageTaskType = 2003;

    public static IReadOnlyList<ShopSkinData> All => ShopSkinMgr.I.GetSkinDatas(ShopSkinEnum.internalSkin);

    public static ShopSkinData? Selected => ShopSkinMgr.I.GetSelectSkinData(ShopSkinEnum.internalSkin);

    public static ShopSkinData? Find(int id) => All.FirstOrDefault(skin => skin.id == id);

    /// <summary>Shows a picture of the skin. If it has no land of its own, shows that of the player's current stage.</summary>
    public static void ShowPicture(Image picture, ShopSkinData skin)
    {
        if (skin.cfg is { Group: 0 })
            UIHelper.SetImage(picture, $"scene/level{TableSet.Current.Stage(LevelGameData.I.CurrGameLevel).MapShow}");
        else
            UIHelper.SetImage(picture, skin.GetMaxPreview(), "Skin");
    }

    public static string ButtonText(ShopSkinData skin)
    {
        if (skin.isHas) return LocalizationMgr.Get("Bag_use_btn_01");

        return CH<CR8UnlockSkin>.RawList().LastOrDefault(row => row.UnlockIdID == skin.id) is { } rule
            ? LocalizationMgr.Format("System_Adshop_text_9", rule.UnlockIdLevle)
            : LocalizationMgr.Get("Search_Coordinates_Btn_Cap");
    }

    /// <summary>Changes the skin behind clouds. If the player doesn't own it, leads them to the stages.</summary>
    public static void Use(ShopSkinData skin)
    {
        if (!skin.isHas)
        {
            PopupManager.I.ClearAllDeepUI();
            TaskUtils.GoTo(StageTaskType);
            return;
        }

        RunBehindClouds(() =>
        {
            ShopSkinMgr.I.ChangeSkinReq(skin);
            PopupManager.I.ClearAllDeepUI();
        });
    }

    /// <summary>Runs an action when clouds have covered the screen.</summary>
    internal static void RunBehindClouds(Action change)
    {
        CloudEffectManager.I.PlayerCloudEffect(PlayCloudEffectType.HideOpen, openShop: false);
        NTimer.CountDown(CloudCoverSeconds, change);
    }
}
