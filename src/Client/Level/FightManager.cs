namespace Game.Sprite.Fight;

[Later("Level")]
public sealed class FightManager : Ins<FightManager>
{
    public int TrainLevel => 0;
    public void DeInit() { }
    public bool IsFighted => false;
    public void StartLevelFight() { }
}
