namespace Skeln.Light;

/// <summary>Day and night, for whoever drives the time of day.</summary>
public sealed class LightingMgr
{
    static readonly LightingMgr instance = new();

    readonly List<NightObject> nightObjects = [];

    public bool IsNight { get; private set; }

    /// <summary>The updater that was made last.</summary>
    public LightingUpdater? LightingUpdater { get; set; }

    public static LightingMgr GetInstance() => instance;

    public void RegisterNightObject(NightObject obj)
    {
        if (!nightObjects.Contains(obj)) nightObjects.Add(obj);
    }

    /// <summary>Switches the lights of all night objects, each after a short time of its own.</summary>
    public void EnableNight(bool enable)
    {
        IsNight = enable;
        nightObjects.RemoveAll(obj => obj == null);
        foreach (var obj in nightObjects.ToArray()) obj.EnableLight(enable);
    }

    /// <summary>Blends the scene's light from one setting to another, in place of a blend that runs.</summary>
    /// <param name="timeInterval">Seconds for the whole blend.</param>
    /// <param name="timeDelta">Seconds of it that have passed already.</param>
    public void UpdateLighting(
        Color sourceAmbientColor, Color sourceDirectionColor, float sourceDirectionIntensity,
        Color targetAmbientColor, Color targetDirectionColor, float targetDirectionIntensity,
        float timeInterval, float timeDelta = 0) =>
        LightingUpdater.Alive?.Blend(
            new(sourceAmbientColor, sourceDirectionColor, sourceDirectionIntensity),
            new(targetAmbientColor, targetDirectionColor, targetDirectionIntensity),
            timeInterval, timeDelta);
}
