namespace UI;

/// <summary>Shows its mesh only while it is near another object, by default the main camera.</summary>
public sealed class VisableHelper : Component
{
    public SceneObject? go;
    public float distance = 10;

    /// <summary>In seconds.</summary>
    public float CheckInteval = .1f;

    MeshRenderer? renderer;
    float lastCheckTime;

    protected override void OnStart()
    {
        go = go.Alive ?? Camera.Main.Alive?.SceneObject;
        renderer = SceneObject.Find<MeshRenderer>();
    }

    protected override void OnUpdate()
    {
        Enabled = go != null && renderer != null;
        if (!Enabled || Clock.RealTime - lastCheckTime < CheckInteval) return;

        lastCheckTime = Clock.RealTime;
        renderer!.Enabled = Vector3.Distance(Transform.Position, go!.Transform.Position) < distance;
    }
}
