namespace Dizi;

[Later("Formation")]
public sealed class GameLevelMgr : Ins<GameLevelMgr>
{
    public void DisposeArmy() { }
    public PlayerArmy? playerArmy => null;
    public GameLevel? gameLevel => null;
    public Vector3 GetGameLevelSoliderPos(int row, int col) => default;
    public Vector3 GetPlayerArmySoliderPos(int row, int col) => default;
}
