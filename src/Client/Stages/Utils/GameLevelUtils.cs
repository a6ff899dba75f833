namespace Dizi.Game.Utils;

/// <summary>Controls the speed of a fight, and loads the enemy formations of stages.</summary>
public static class GameLevelUtils
{
    /// <summary>Speed of a fight that isn't paused.</summary>
    static float baseRate = 1;

    /// <summary>Factor for that speed; 0 pauses the fight.</summary>
    static float scale = 1;

    static float scaleBeforePause = 1;

    /// <summary>Sets the speed of fights. A paused fight stays paused.</summary>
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

    /// <summary>Has no effect if the fight is already paused.</summary>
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
