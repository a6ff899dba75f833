namespace UI;

public sealed class MainWorldSituationBossData : PopupData
{
    /// <summary>Id of a <see cref="CEvent"/> row.</summary>
    public int eventID;
}

/// <summary>The event unlocked by a chapter of the chronicle, with its monster, the monster's power, and the loot.</summary>
[Popup("MainCity/UIMainWorldSituationBoss")]
public sealed class UIMainWorldSituationBoss : HistoricPopup
{
    const string Content = "Root/content_boss/";
    const string Picture = Content + "bossImg/";

    [PopupField(Content + "title/level/name")] Text nameText;
    [PopupField(Picture + "bg/icon")] Image icon;
    [PopupField(Picture + "info/bossDes")] Text description;
    [PopupField(Picture + "info/title/fight")] Text power;
    [PopupField(Content + "reward/rewardObj/rewardGrid")] SceneObject rewardGrid;

    public override bool PopBackEnabled => true;

    protected override void OnShown()
    {
        if (CH<CEvent>.I(((MainWorldSituationBossData)Data!).eventID) is not { } row)
        {
            Close();
            return;
        }

        nameText.Value = LocalizationMgr.Format(row.UnlockName, row.EventParam1);
        description.Value = LocalizationMgr.Format(row.EventDes, row.EventParam1);
        UIHelper.SetImage(icon, row.ShowEvent);
        power.Value = CH<CNpcTroopPower>.I(row.UnlockInfo) is { } troop ? $"{troop.BeginNum}" : "";

        var rewards = CH<CReward>.I(row.EventReward)?.Rewards() ?? [];
        UIHelper.FillList(rewardGrid, rewards, (cell, reward) => new BagItemNewWidget(cell).SetData(reward));
    }
}
