namespace Game.Effect;

[Later("Board")]
public sealed class EffectInfo
{
    public void Play(Vector3 position, Sprite.TSoldier? actor = null) { }
}
