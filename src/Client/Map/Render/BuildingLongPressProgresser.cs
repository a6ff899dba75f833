namespace Render;

/// <summary>A ring that fills around a building during a long press, and a mark for places where a building isn't allowed.</summary>
public sealed class BuildingLongPressProgresser : Component
{
    const string Asset = "Assets/q5/Res/Map/CityBuilding/Misc/BuildingLongPress.template";

    public Renderer Progresser, InvalidMark;

    /// <summary>Loads a hidden instance, sized for a building that extends one unit to each side.</summary>
    public static BuildingLongPressProgresser Load() => ResourceMgr.LoadSceneObject(Asset)!.Get<BuildingLongPressProgresser>();

    public void ToggleProgresser(bool show) => Progresser.SceneObject.Active = show;

    public void ToggleInvalidMark(bool show) => InvalidMark.SceneObject.Active = show;

    /// <param name="progress">1 is a full ring.</param>
    public void SetProgress(float progress) => Progresser.Values.Set("_FillAmount", progress);
}
