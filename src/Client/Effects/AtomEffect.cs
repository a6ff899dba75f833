namespace Game.Effect;

/// <summary>
/// Reduces an effect according to the current <see cref="GameQuality"/> tier, as set in its template. A new tier takes effect the next time
/// the effect is shown.
/// </summary>
public sealed class AtomEffect : Component
{
    public EffectQualitySetting effectQualitySetting = new();

    protected override void OnEnable() => effectQualitySetting.SetEffectByQuality(GameQuality.Quality);
}

public sealed class EffectQualitySetting
{
    public List<EffectQualityLevel> effectQualityList = [];

    int? tier;
    EffectQualityLevel? applied;

    /// <summary>0 if no tier has been applied yet.</summary>
    public int GetCurrentEffectQuality() => tier ?? 0;

    /// <summary>Falls back to the first entry if there is none for this tier.</summary>
    public EffectQualityLevel? GetEffectQualityLevelByQuality(int tier) =>
        effectQualityList.Find(entry => entry.GameQualityLevel == tier) ?? effectQualityList.FirstOrDefault();

    /// <summary>Reverts the previous tier first.</summary>
    public void SetEffectByQuality(int tier)
    {
        if (tier == this.tier) return;

        Revert();
        this.tier = tier;
        applied = GetEffectQualityLevelByQuality(tier);
        applied?.Switch(reduced: true);
    }

    public void Revert() => applied?.Switch(reduced: false);
}

public sealed class EffectQualityLevel
{
    public int GameQualityLevel;

    /// <summary>Objects that are hidden in this tier.</summary>
    public List<SceneObject> visibleObjectList = [];
    public List<ParticleSystemData> particleDataList = [];

    internal void Switch(bool reduced)
    {
        foreach (var part in visibleObjectList) part.Alive?.Active = !reduced;
        foreach (var data in particleDataList) data.Switch(reduced);
    }
}

public sealed class ParticleSystemData
{
    public ParticleSystem? particleSystem;

    /// <summary>Maximum number of particles in this tier.</summary>
    public int setingEmitNum;

    int originEmitNum;

    internal void Switch(bool reduced)
    {
        if (particleSystem == null) return;

        if (reduced) originEmitNum = particleSystem.MaxParticles;
        particleSystem.MaxParticles = reduced ? setingEmitNum : originEmitNum;
    }
}
