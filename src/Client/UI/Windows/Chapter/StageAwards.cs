namespace UI;

/// <summary>What the chapter screen announces for a stage. Values of the column ShowType.</summary>
public enum AwardKind { None, Soldier, City, GoldChest, SilverChest, Hero, Boss }

public sealed class UIChapterAwardData : PopupData
{
    public CLevel levelCfg = null!;

    /// <summary>Called once, when the popup closes.</summary>
    public Action? callBackFn;

    public void CallBack()
    {
        var callBack = callBackFn;
        callBackFn = null;
        callBack?.Invoke();
    }
}

/// <summary>Reads a stage's award from its table row, and opens the matching preview.</summary>
public static class StageAwards
{
    public const string Pictures = "Assets/q5/Res/UI/Texture/GameChapter/Chapter1/";

    extension(CLevel level)
    {
        public AwardKind AwardKind => (AwardKind)level.ShowType;

        /// <summary>The soldier that the stage unlocks, at its lowest level.</summary>
        public CArmy? NewSoldier => CH<CArmy>.I(level.UnlockMercenary * CArmy.IdsPerKind + 1);

        /// <summary>The first hero in the enemy's formation.</summary>
        public CR8Hero? Boss
        {
            get
            {
                // In a formation, a hero's id contains both row and level, like a soldier's.
                var enemies = TableSet.ReadFormation(level.Formation).SelectMany(line => line);
                return CH<CR8Hero>.I(enemies.FirstOrDefault(id => id > CArmy.LastId) / CArmy.IdsPerKind);
            }
        }

        public string ChestPicture => Pictures + (level.AwardKind > AwardKind.GoldChest ? "box2.png" : "treasureBox.png");

        public string SmallChestPicture
        {
            get
            {
                string metal = level.AwardKind == AwardKind.GoldChest ? "goid" : "silver";
                return $"Assets/q5/Q5R7/Res/UI/Atlas/Shop/Treasure_{metal}_01.png";
            }
        }
    }

    public static void Preview(CLevel level)
    {
        switch (level.AwardKind)
        {
            case AwardKind.Soldier or AwardKind.City:
                PopupManager.I.ShowPanel<UIChapterAwardPop>(new UIChapterAwardData { levelCfg = level });
                break;
            case AwardKind.Hero:
                PopupManager.I.ShowPanel<UIChapterAwardPopHero>(new UIChapterAwardDataHero
                {
                    heroId = level.UnlockMercenary,
                    levelId = level.Id,
                    showBattleFlag = true,
                });
                break;
            case AwardKind.Boss:
                PreviewBoss(level);
                break;
            default:
                PopupManager.I.ShowPanel<UIChapterAwardPop1>(new UIChapterAwardData { levelCfg = level });
                break;
        }
    }

    public static void PreviewBoss(CLevel level)
    {
        if (level.Boss is { } boss)
            PopupManager.I.ShowPanel<UIChapterAwardPopBoss>(new UIChapterAwardPopBossData { bossHeroId = boss.Id, levelId = level.Id });
    }
}
