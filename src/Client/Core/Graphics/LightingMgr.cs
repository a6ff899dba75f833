namespace Skeln.Light;

public sealed class LightingMgr
{
    static readonly LightingMgr instance = new();

    readonly List<NightObject> nightObjects = [];

    public bool IsNight { get; private set; }

    /// <summary>The most recently created updater.</summary>
    public LightingUpdater? LightingUpdater { get; set; }

    public static LightingMgr GetInstance() => instance;

    public void RegisterNightObject(NightObject obj)
    {
        if (!nightObjects.Contains(obj)) nightObjects.Add(obj);
    }

    /// <summary>Switches the lights of all night objects.</summary>
    public void EnableNight(bool enable)
    {
        IsNight = enable;
        nightObjects.RemoveAll(obj => obj == null);
        foreach (var obj in nightObjects.ToArray()) obj.EnableLight(enable);
    }

    /// <summary>Blends the scene's lighting from one setting to another, and replaces any blend in progress.</summary>
    /// <param name="timeInterval">Duration of the blend in seconds.</param>
    /// <param name="timeDelta">Seconds of it that have already passed.</param>
    public void UpdateLighting(
        Color sourceAmbientColor, Color sourceDirectionColor, float sourceDirectionIntensity,
        Color targetAmbientColor, Color targetDirectionColor, float targetDirectionIntensity,
        float timeInterval, float timeDelta = 0) =>
        LightingUpdater.Alive?.Blend(
            new(sourceAmbientColor, sourceDirectionColor, sourceDirectionIntensity),
            new(targetAmbientColor, targetDirectionColor, targetDirectionIntensity),
            timeInterval, timeDelta);
}
