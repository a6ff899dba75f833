namespace Game.Effect;

/// <summary>
/// Lets an effect's template say what is left out at each tier of <see cref="GameQuality"/>. A new tier counts from the next showing on.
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

    /// <summary>0 until one is set.</summary>
    public int GetCurrentEffectQuality() => quality ?? 0;

    /// <summary>The first entry serves for a quality that has none of its own.</summary>
    public EffectQualityLevel? GetEffectQualityLevelByQuality(int level) =>
        effectQualityList.Find(entry => entry.GameQualityLevel == level) ?? effectQualityList.FirstOrDefault();

    /// <summary>Undoes the level before.</summary>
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

    /// <summary>Switched off at this level.</summary>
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

    /// <summary>The most particles at this level.</summary>
    public int setingEmitNum;

    int originEmitNum;

    internal void Switch(bool reduced)
    {
        if (particleSystem == null) return;

        if (reduced) originEmitNum = particleSystem.MaxParticles;
        particleSystem.MaxParticles = reduced ? setingEmitNum : originEmitNum;
    }
}
