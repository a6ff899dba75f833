namespace Scheduling;

/// <summary>Marks an object that must never be shown. If it is, that is logged and the object is hidden again.</summary>
public sealed class MenuButtonActionController : Component
{
    protected override void OnEnable()
    {
        Log.Error(SceneObject.Name);
        SceneObject.Active = false;
    }
}
