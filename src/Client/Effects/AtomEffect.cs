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

    int? quality;
    EffectQualityLevel? applied;

    /// <summary>0 if no quality has been applied yet.</summary>
    public int GetCurrentEffectQuality() => quality ?? 0;

    /// <summary>Falls back to the first entry if there is none for this quality.</summary>
    public EffectQualityLevel? GetEffectQualityLevelByQuality(int level) =>
        effectQualityList.Find(entry => entry.GameQualityLevel == level) ?? effectQualityList.FirstOrDefault();

    /// <summary>Reverts the previous level first.</summary>
    public void SetEffectByQuality(int level)
    {
        if (level == quality) return;

        Revert();
        quality = level;
        applied = GetEffectQualityLevelByQuality(level);
        applied?.Switch(reduced: true);
    }

    public void Revert() => applied?.Switch(reduced: false);
}

public sealed class EffectQualityLevel
{
    public int GameQualityLevel;

    /// <summary>Objects that are hidden at this level.</summary>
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

    /// <summary>Maximum number of particles at this level.</summary>
    public int setingEmitNum;

    int originEmitNum;

    internal void Switch(bool reduced)
    {
        if (particleSystem == null) return;

        if (reduced) originEmitNum = particleSystem.MaxParticles;
        particleSystem.MaxParticles = reduced ? setingEmitNum : originEmitNum;
    }
}
