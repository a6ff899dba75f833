namespace Scheduling;

/// <summary>Marks an object that must never show: whoever shows it is reported, and it hides again.</summary>
public sealed class MenuButtonActionController : Component
{
    protected override void OnEnable()
    {
        Log.Error(SceneObject.Name);
        SceneObject.Active = false;
    }
}
