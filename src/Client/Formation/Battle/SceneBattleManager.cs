namespace Dizi.Game.Sprite.Fight;

[Later("Formation")]
public sealed class SceneBattleManager : Ins<SceneBattleManager>
{
    public bool IsInBattle => false;
}
