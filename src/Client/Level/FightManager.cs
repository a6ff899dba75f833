namespace Game.Sprite.Fight;

[Later("Level")]
public sealed class FightManager : Ins<FightManager>
{
    public int TrainLevel => 0;
    public void DeInit() { }
}
