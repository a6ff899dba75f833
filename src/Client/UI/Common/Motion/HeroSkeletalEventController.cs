namespace HeroSkeletal;

/// <summary>Plays an effect when a clip calls <see cref="OnFigureEvent"/> with <see cref="expandEventName"/>.</summary>
public sealed class HeroSkeletalEventController : Component
{
    public string expandEventName = "expand";
    public ParticleSystem? expandParticle;

    public void OnFigureEvent(string name)
    {
        Log.Info($"Skeletal Event: {name}");
        if (name == expandEventName) expandParticle.Alive?.Play();
    }
}
