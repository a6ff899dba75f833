namespace Public;

/// <summary>The levels of detail of the world map, from near to far.</summary>
public static class LodLevel
{
    public const int EMPTY = -1, ZERO = 0, ONE = 1, TWO = 2, THREE = 3, FOUR = 4, FIVE = 5, SIX = 6, SEVEN = 7, Nine = 9, Eleven = 11;
    public const int ICON = FOUR;
    public const int HIDE_MINOR = FIVE;
    public const int PaperMap = 13;
    public const int LevelMax = 15;
}
