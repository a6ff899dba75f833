using UI;

namespace Game.Level;

/// <summary>What a boss leaves behind: the chest that the server tells of flies from where the boss fell.</summary>
public sealed class GameLevelDrop
{
    Vector3 bossDiePos;

    public void Init() => MessageMgr.RegisterMsg<AdventureBoxNtf>(this, OnAdventureBoxNtf);

    public void Dispose() => MessageMgr.UnregisterMsg(this);

    public void BossDie(Vector3 position) => bossDiePos = position;

    void OnAdventureBoxNtf(AdventureBoxNtf notice)
    {
        if (notice.rewards is not [var first, ..]) return;

        var chest = new UITreasureChestFlyData { pos = bossDiePos, quality = 1, count = first.val };
        if (WndMgr.Get<TreasureChestFly>() is { IsShow: true } window)
            window.FlyBox(chest);
        else
            WndMgr.Show<TreasureChestFly>(chest);
    }
}
