namespace UI;

public sealed class UIBattleSummonMonsterData : RallyMonsterData;

public sealed class UIBattleSummonMonster : UIWidget;

/// <summary>A monster that was summoned with an item, or has appeared after a won rally. Its rewards depend on the player's era.</summary>
[OverTab(WORLD, ClosesOn = CloseTriggers.TabClicked)]
[Popup("Mass/UIBattleSummonMonsterPop")]
public sealed class UIBattleSummonMonsterPop : RallyMonsterPopup
{
    [PopupField("Root/TitleBar/level/level")] Text title;
    [PopupField("Root/TitleBar/Clock_di/time")] Text lifeTime;
    [PopupField("Root/TitleBar/Clock/Bg")] SceneObject clockBtn;
    [PopupField("Root/Reward/Left/BG/Item_new")] SceneObject leftRewardItemRoot;
    [PopupField("Root/Reward/Right/BG/scroll/mask/Content")] SceneObject rightRewardItemRoot;
    [PopupField("Root/ChallengeBtn")] SceneObject challengeBtn;

    protected override SceneObject RallyButton => challengeBtn;
    protected override Text LifeTime => lifeTime;

    protected override void OnLoad()
    {
        base.OnLoad();
        UIBubbleTipsMgr.ExplainOnClick(clockBtn, "Countdown_Delete_Tips");
    }

    protected override void OnShown()
    {
        title.Value = MonsterName;
        title.Color = UIHelper.GetColorByQuality(Level, isDark: true);
        base.OnShown();

        int era = TaskGameData.I.EraTaskData?.curID ?? 1;
        var prizes = TableSet.Current.SummonedPrizes(Monster.config.Id, era);
        leftRewardItemRoot.Active = prizes.Count > 0;
        if (prizes is [var first, ..]) RallyRewards.Show(leftRewardItemRoot, first);
        RallyRewards.Fill(rightRewardItemRoot, [.. prizes.Skip(1)]);
    }
}
