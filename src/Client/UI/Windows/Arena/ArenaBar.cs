namespace UI;

/// <summary>
/// Header of the arena's two screens: the season's countdown, the chest with its keys, and buttons for rewards, ranking and shop.
/// </summary>
sealed class ArenaBar : UIWidgetBase
{
    const int KeysPerChest = 4;

    [PopupField("time")] Text clock;
    [PopupField("Group/button1/Red_node")] SceneObject prizeDot;
    [PopupField("chest_di/Group")] SceneObject keys;

    readonly UIArenaBoxTips chest;

    /// <param name="tipsMask">Hides the chest's contents when clicked.</param>
    public ArenaBar(SceneObject root, SceneObject tipsMask) : base(root)
    {
        chest = new UIArenaBoxTips(root.Child("chest_di/Chest_tips"), tipsMask);
        root.Child("chest_di").OnClick(chest.ShowTips);
        root.Child("TipBtn").OnClick(ArenaEntry.ExplainRules);
        root.Child("Group/button1").OnClick(() => PopupManager.I.ShowPanel<UIArenaScoreReward>());
        root.Child("Group/button2").OnClick(() => PopupManager.I.ShowPanel<UIArenaRank>());
        root.Child("Group/button3").OnClick(() => PopupManager.I.ShowLayer<UIArenaShop>());
    }

    public void HideChestTips() => chest.HideTips();

    public void ShowTime(string? text)
    {
        clock.SceneObject.Active = text != null;
        clock.Value = text ?? "";
    }

    public void ShowKeys()
    {
        var key = MetaConfig.Arena_Challenge_Win_keys_Strong_Rival[0];
        long owned = PlayerAssetsMgr.I.GetAssetCountByTypID(key.Typ, key.Id);
        for (int slot = 1; slot <= KeysPerChest; slot++) keys.Get<Image>($"icon{slot}").Grey = slot > owned;
    }

    public void RefreshPrizeDot() => prizeDot.Active = ArenaGameData.I.CheckHaveScoreRewardCanGet();
}
