namespace Game.Config;

/// <summary>Mainly numbers for the gold and prices in generated levels of the merge field.</summary>
public static class MetaConst
{
    public const int LEVEL_MODEL = 99;
    public const int BUILD_TOWER_MODEL_LEVEL = 10;
    public const float BUY_TOWER = 0.02f;
    public const int MONSTER_MONEY_LEVEL = 99;
    public const int BOSS_MONEY_VAL = 10;
    public const int CURRENT_LEVEL_FONT_SIZE = 64;
    public const int OTHER_LEVEL_FONT_SIZE = 45;
    public const int ADD_ENERGY = 5;

    /// <summary>Exponent for the price of soldiers beyond the price table.</summary>
    public const double TRAIN_MONEY_COEFFICIENT = 1.73f;
}
