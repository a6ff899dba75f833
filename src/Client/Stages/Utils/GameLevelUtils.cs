namespace Dizi.Game.Utils;

/// <summary>The pace of a fight, and the enemies of a level as numbers.</summary>
public static class GameLevelUtils
{
    /// <summary>The pace that the player has chosen.</summary>
    static float baseRate = 1;

    /// <summary>What slow motion and the like make of it.</summary>
    static float scale = 1;

    static float scaleBeforePause = 1;

    /// <summary>
    /// Sets the pace that the player has chosen. Slow motion and the like multiply it, and a fight that stands still goes on standing.
    /// </summary>
    public static void SetTimeBaseRate(float rate)
    {
        if (rate == baseRate) return;

        baseRate = rate;
        Clock.Scale = baseRate * scale;
    }

    public static void ResetTimeBaseRate() => SetTimeBaseRate(1);

    public static void SetTimeScale(float value)
    {
        scale = value;
        Clock.Scale = baseRate * scale;
    }

    /// <summary>A second pause doesn't forget the pace that the first has stopped.</summary>
    public static void PauseTimeScale()
    {
        if (scale == 0) return;

        scaleBeforePause = scale;
        SetTimeScale(0);
    }

    public static void ResumeTimeScale() => SetTimeScale(scaleBeforePause);

    /// <summary>Null when the row is missing.</summary>
    public static List<int[]>? LoadGameLevelFormation(int level) =>
        CH<CLevel>.I(level)?.Formation is { } lines ? TableSet.ReadFormation(lines) : null;

    /// <inheritdoc cref="LoadGameLevelFormation"/>
    public static List<int[]>? LoadGameLevelSpecialFormation(int levelId) =>
        CH<CLevelSpecialCustom>.I(levelId)?.Formation is { } lines ? TableSet.ReadFormation(lines) : null;
}
