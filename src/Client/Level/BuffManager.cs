namespace Game.Sprite.Fight;

[Later("Level")]
public sealed class BuffManager : SessionIns<BuffManager>
{
}
