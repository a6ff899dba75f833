using Dizi.UI;

namespace UI;

// The milestone at the end of the road: a soldier, a city, a chest, a hero or a boss.
public sealed partial class UIGameChapter
{
    const int BubbleSecondsRow = 559;

    int bubbleFlashTimer;

    /// <summary>Introduces the boss when the player starts a road that ends with one.</summary>
    [PopupEvent(TEventType.ShowGameChapterBossUI)]
    void ShowGameChapterBossUI()
    {
        if (CurrentLevel == FirstOnRoad && Milestone.AwardKind == AwardKind.Boss)
            StageAwards.PreviewBoss(Milestone);
    }

    void SetAwardInfo(CLevel level)
    {
        StopRewardBubble();
        ShowMilestoneSign(level);
        ShowMilestoneLabels(level.AwardKind);
        ShowMilestone(level);
    }

    void ShowMilestoneSign(CLevel level)
    {
        Node("Award/black_di/lab").Get<Text>().Value = $"LV.{level.Id}";
        Node("Award/black_di/won").Active = level.Id < CurrentLevel;

        // The very last stage can be repeated.
        Node("Award/black_di/sp_di").Active = level.Id <= CurrentLevel;
        Node("Award/black_di/sp_di").OnClick(GoToBattle);
    }

    void ShowMilestoneLabels(AwardKind kind)
    {
        bool tellsOfSoldier = kind == AwardKind.Soldier && MenuOepnUtils.IsPassFirstGameLevel;
        Node("bg/soldier_di").Active = tellsOfSoldier;
        Node("bg/Type1_des_di").Active = tellsOfSoldier;
        Node("bg/hero_di").Active = kind == AwardKind.Hero;
        Node("bg/Boss_di").Active = kind == AwardKind.Boss;
        MarkNewHero();
    }

    void ShowMilestone(CLevel level)
    {
        var (shown, tapTarget) = level.AwardKind switch
        {
            AwardKind.Soldier => ("Type1", "Type1"),
            AwardKind.City => ("Type2", "Type2"),
            AwardKind.GoldChest or AwardKind.SilverChest => ("Type3", "Type3/Type3_2"),
            AwardKind.Hero => ("Type4", "Type4/Type4_2"),
            AwardKind.Boss => ("Type5", "Type5/Type4_2"),
            _ => ("", ""),
        };
        foreach (string name in (string[])["Type1", "Type2", "Type3", "Type4", "Type5"])
            Node($"Award/{name}").Active = name == shown;
        if (shown == "") return;

        Node($"Award/{shown}/sp_light").Active = level.Id == CurrentLevel;
        Node($"Award/{tapTarget}").OnClick(() =>
        {
            if (MenuOepnUtils.IsPassFirstGameLevel) StageAwards.Preview(level);
        });
        ShowAward(Node($"Award/{shown}"), level);
    }

    /// <summary>Marks the hero at the end of the road as new, unless the player already has them.</summary>
    [PopupEvent(TEventType.RefreshHeroData)]
    void MarkNewHero()
    {
        if (CurrentLevel == 0) return;

        var hero = Milestone.AwardKind == AwardKind.Hero ? CH<CR8Hero>.I(Milestone.UnlockMercenary) : null;
        Find("bg/Type4_des_di").Alive?.Active = hero != null && HeroGameData.I.FindSamePerson(hero) == null;
    }

    void ShowAward(SceneObject award, CLevel level)
    {
        switch (level.AwardKind)
        {
            case AwardKind.Soldier:
                UICmpTools.SetSoldierPicture(award.Get<Image>("sp_1"), level.NewSoldier?.Picture ?? "");
                break;
            case AwardKind.GoldChest or AwardKind.SilverChest:
                UIHelper.SetImage(award.Get<Image>("Type3_2"), level.ChestPicture);
                award.Child("Tips_qipao/Type1/qipao_da").OnClick(() => StageAwards.Preview(level));
                FreshRewardBubble(award.Child("Tips_qipao"), level, 0);
                break;
            case AwardKind.Hero:
                HeroFigure.Show(award.Child("heroNode"), CH<CR8Hero>.I(level.UnlockMercenary));
                break;
            case AwardKind.Boss:
                if (level.Boss == null) D.Error($"Stage {level.Id} announces a boss, but has none.");
                HeroFigure.Show(award.Child("heroNode"), level.Boss, level.Boss?.BustIcon3);
                break;
        }
    }

    /// <summary>Shows the chest's contents one after another.</summary>
    void FreshRewardBubble(SceneObject bubble, CLevel level, int index)
    {
        bubble.Alive?.Active = false;
        if (bubble == null || level.Award.Count == 0) return;

        float seconds = CH<CR8Config>.I(BubbleSecondsRow)?.Val ?? 0;
        if (seconds > 0)
            bubbleFlashTimer = NTimer.CountDown(seconds, () => FreshRewardBubble(bubble, level, (index + 1) % level.Award.Count));

        var reward = level.Award[index];
        var icon = bubble.Get<Image>("Type1/qipao_da/item");
        icon.SceneObject.Get<Text>("Count").Value = reward.Val < 2 ? "" : $"x{UIStringUtils.ExchangeValue(reward.Val)}";

        string? picture = PictureOf(reward);
        if (picture != null) UIHelper.SetImage(icon, picture, "NewItem");
        bubble.Active = picture != null;
    }

    static string? PictureOf(CValTypId_isi reward) => reward.Typ switch
    {
        AssetType.Item => CH<CItem>.I(reward.Id)?.StandardIcon,
        AssetType.Vm => CH<CVm>.I(reward.Id)?.StandardIcon,
        ConfigID.soldierTyp => CH<CArmy>.I(reward.Id)?.Icon,
        _ => null,
    };

    void StopRewardBubble()
    {
        if (bubbleFlashTimer > 0) NTimer.Destroy(bubbleFlashTimer);
        bubbleFlashTimer = 0;
    }
}
