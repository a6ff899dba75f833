namespace HeroSkeletal;

/// <summary>Beside a hero's figure: the event of its clip that has this name plays an effect.</summary>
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
