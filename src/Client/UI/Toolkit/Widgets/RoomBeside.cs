namespace Skeln.UI;

/// <summary>
/// Shows some nodes only where the screen has room beside the column of the windows, and others only where it hasn't. Those nodes stand
/// below this one, so that it goes on looking.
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

    protected override void OnUpdate() => Look(isFirst: false);

    void Look(bool isFirst)
    {
        var column = WindowTemplates.StandardResolution;
        bool hasRoom = (column.Y * Screen.Width / Screen.Height - column.X) / 2 >= Needs;
        if (hasRoom == HasRoom && !isFirst) return;

        HasRoom = hasRoom;
        foreach (var node in Shows) node.Active = hasRoom;
        foreach (var node in Hides) node.Active = !hasRoom;
        Changed?.Invoke(hasRoom);
    }
}
