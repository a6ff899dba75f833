namespace Game.Sprite.Fight;

[Later("Level")]
public sealed class BuffManager : Ins<BuffManager>
{
    public void Dispose() { }
}
