namespace Game.Level;

/// <summary>
/// What the fallen leave behind: the chest of a boss flies from where he fell, and spoils of the map from where the fight was.
/// </summary>
public sealed class GameLevelDrop
{
    Vector3 bossDiePos;

    public void Init() => MessageMgr.RegisterMsg<AdventureBoxNtf>(this, OnAdventureBoxNtf);

    public void Dispose() => MessageMgr.UnregisterMsg(this);

    public void BossDie(Vector3 position) => bossDiePos = position;

    /// <summary>Lets what has been won on the map fly from a point of the interface. It is seen only there.</summary>
    public static void OnSkillDrop(List<TypIDVal> items, Vector3 pos)
    {
        if (WorldSwitchMgr.I.ShowWorldType == WorldTypeEnum.WORLD)
            UIHelper.FlyItems(items, pos, isWorld: true);
    }

    /// <summary>Lets an item that was won on the map fly from the place where that was.</summary>
    public static void OnSkillDrop(int id, Vector3 pos)
    {
        if (CH<CItem>.I(id) is not { } item) return;

        WndMgr.ShowOrRefill<BattleWinGetTechFly>(new UIBattleWinGetTechFlyData { id = id, pos = pos, quality = item.Quality });
    }

    void OnAdventureBoxNtf(AdventureBoxNtf notice)
    {
        if (notice.rewards is not [var first, .. var contents]) return;

        WndMgr.ShowOrRefill<TreasureChestFly>(new UITreasureChestFlyData { pos = bossDiePos, quality = 1, count = first.val });
        UIHelper.FlyItems(contents);
        if (contents is not [var prize, ..]) return;

        string name = RewardLook.Of(prize.typ, prize.ID).Name;
        string amount = UIStringUtils.ExchangeValue(prize.val);
        FloatTips.FloatMsg(LocalizationMgr.Format("Field_chest", name, amount));
    }
}
