namespace Game.Data;

[Later("Activity")]
public sealed class ArenaGameData
{
    public void ClearData() { }
}
