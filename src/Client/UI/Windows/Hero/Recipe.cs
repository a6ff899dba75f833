using LevelGameData = Dizi.Game.Data.LevelGameData;

namespace UI;

/// <summary>A recipe of the smithy from the player's point of view: whether it is unlocked, and how often they can afford it.</summary>
readonly record struct Recipe(CR8HeroEquipUpgrade Row)
{
    const int PlainQuality = 2;
    const int PlainPieceThreshold = 9;

    public CValTypId_isi Cost => Row.Cost[0];
    public CValTypId_isi Goal => Row.Goal[0];

    public long Owned => PlayerAssetsMgr.I.GetItemCountByID(Cost.Id);
    public int AffordableCount => Cost.Val > 0 ? (int)(Owned / Cost.Val) : 0;

    public bool IsOpen => Row.OpenType switch
    {
        "custom" => LevelGameData.I.CurrGameLevel >= Row.OpenValue,
        "level" => LSkill.I.GetMainCityLevel() >= Row.OpenValue,
        _ => true,
    };

    public string LockText => Row.OpenType == "level"
        ? LocalizationMgr.Format("Hero_Artifact_Unlock", Row.OpenValue)
        : LocalizationMgr.Format("System_Adshop_text_9", Row.OpenValue - 1);

    /// <summary>Whether the recipe deserves a red dot. One for a simple piece only does if the player has many ingredients.</summary>
    public bool ShouldShowDot =>
        IsOpen && AffordableCount > 0 && (CH<CItem>.I(Goal.Id)?.Quality > PlainQuality || Owned > PlainPieceThreshold);

    /// <summary>Tab of the recipe: the equipment slot of its product, or a number from the row's id if it isn't equipment.</summary>
    public int Tab => CH<CR8HeroEquip>.I(Goal.Id)?.Part ?? Row.Id / 10000;

    /// <summary>The piece whose picture represents the product; for a group of rewards, its first piece.</summary>
    public (int Id, bool IsGroup) Product
    {
        get
        {
            if (CH<CR8HeroEquip>.I(Goal.Id) != null) return (Goal.Id, false);

            var effect = CH<CItem>.I(Goal.Id)?.CategoryParam?.Effect.FirstOrDefault();
            var reward = effect?.Typ == "reward" ? CH<CReward>.I(effect.Id)?.Rewards().FirstOrDefault() : null;
            return reward == null ? (0, false) : (reward.ID, true);
        }
    }

    public static IEnumerable<Recipe> All => CH<CR8HeroEquipUpgrade>.RawList().Select(row => new Recipe(row));

    /// <summary>The recipe that makes a piece.</summary>
    public static Recipe? Of(int pieceId) => First(recipe => recipe.Goal.Id == pieceId);

    /// <summary>The first recipe that consumes a piece.</summary>
    public static Recipe? For(int pieceId) => First(recipe => recipe.Cost.Id == pieceId);

    static Recipe? First(Func<Recipe, bool> fits) => All.Where(fits).Select(recipe => (Recipe?)recipe).FirstOrDefault();
}
