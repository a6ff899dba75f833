namespace Game.Level;

/// <summary>
/// Shows rewards flying to the player: a boss's chest from where the boss was killed, and items won on the map from the site of the fight.
/// </summary>
public sealed class GameLevelDrop
{
    Vector3 bossDiePos;

    public void Init() => MessageMgr.RegisterMsg<AdventureBoxNtf>(this, OnAdventureBoxNtf);

    public void Dispose() => MessageMgr.UnregisterMsg(this);

    public void BossDie(Vector3 position) => bossDiePos = position;

    /// <summary>Shows items won on the map flying from a position of the UI. Does nothing while the map isn't visible.</summary>
    public static void OnSkillDrop(List<TypIDVal> items, Vector3 pos)
    {
        if (WorldSwitchMgr.I.ShowWorldType == WorldTypeEnum.WORLD)
            UIHelper.FlyItems(items, pos, isWorld: true);
    }

    /// <summary>Shows an item flying from where it was won on the map.</summary>
    public static void OnSkillDrop(int id, Vector3 pos)
    {
        if (CH<CItem>.I(id) is not { } item) return;

        WndMgr.ShowOrUpdate<BattleWinGetTechFly>(new UIBattleWinGetTechFlyData { id = id, pos = pos, quality = item.Quality });
    }

    void OnAdventureBoxNtf(AdventureBoxNtf notice)
    {
        if (notice.rewards is not [var first, .. var contents]) return;

        WndMgr.ShowOrUpdate<TreasureChestFly>(new UITreasureChestFlyData { pos = bossDiePos, quality = 1, count = first.val });
        UIHelper.FlyItems(contents);
        if (contents is not [var prize, ..]) return;

        string name = RewardLook.Of(prize.typ, prize.ID).Name;
        string amount = UIStringUtils.ExchangeValue(prize.val);
        FloatTips.FloatMsg(LocalizationMgr.Format("Field_chest", name, amount));
    }
}
