namespace Dizi;

[Later("Formation")]
public sealed class GameLevelMgr : Ins<GameLevelMgr>
{
    public void DisposeArmy() { }
}
