namespace Render;

/// <summary>A ring that fills round a building while a finger is held on it, and a mark for a place where a building can't stand.</summary>
public sealed class BuildingLongPressProgresser : Component
{
    const string Asset = "Assets/q5/Res/Map/CityBuilding/Misc/BuildingLongPress.template";

    public Renderer Progresser, InvalidMark;

    /// <summary>Loads one, still hidden, for a building whose ground reaches a unit to each side.</summary>
    public static BuildingLongPressProgresser Load() => ResourceMgr.LoadSceneObject(Asset)!.Get<BuildingLongPressProgresser>();

    public void ToggleProgresser(bool show) => Progresser.SceneObject.Active = show;

    public void ToggleInvalidMark(bool show) => InvalidMark.SceneObject.Active = show;

    /// <param name="progress">1 is a full ring.</param>
    public void SetProgress(float progress) => Progresser.Values.Set("_FillAmount", progress);
}
