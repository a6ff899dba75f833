namespace Skeln.UI;

/// <summary>
/// Shows some nodes only where the screen has room at both sides of the window's column, and others only where it hasn't. They stand below
/// this one, so that it goes on looking.
/// </summary>
public sealed class RoomBeside : Component
{
    /// <summary>At each side, in units of the design.</summary>
    public float Needs;

    public List<SceneObject> Shows = [], Hides = [];

    /// <summary>Whether there is room; told at once, and whenever the screen has got or lost it.</summary>
    public Action<bool>? Changed
    {
        get;
        set
        {
            field = value;
            value?.Invoke(HasRoom);
        }
    }

    public bool HasRoom { get; private set; }

    protected override void OnEnable() => Look(isFirst: true);

    protected override void OnLateUpdate() => Look(isFirst: false);

    void Look(bool isFirst)
    {
        var column = WindowTemplates.StandardResolution;
        float shift = SceneObject.FindAbove<Canvas>()?.Root.SceneObject.Find<CanvasScaler>()?.Shift ?? 0;
        float room = (column.Y * Screen.Width / Screen.Height - column.X) / 2 - Math.Abs(shift);
        bool hasRoom = room >= Needs;
        if (hasRoom == HasRoom && !isFirst) return;

        HasRoom = hasRoom;
        foreach (var node in Shows) node.Active = hasRoom;
        foreach (var node in Hides) node.Active = !hasRoom;
        Changed?.Invoke(hasRoom);
    }
}
