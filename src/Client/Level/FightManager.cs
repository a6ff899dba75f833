namespace Game.Sprite.Fight;

[Later("Level")]
public sealed class FightManager : SessionIns<FightManager>
{
    public int TrainLevel => 0;
    public bool IsFighted => false;
    public void StartLevelFight() { }
}
