namespace HeroSkeletal;

/// <summary>Placed on a hero's figure. Plays an effect when its clip raises the event with this name.</summary>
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
