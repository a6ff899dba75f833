namespace Dizi.UI;

public sealed partial class UILevel
{
    [PopupField("Root/UIBossCome")] LevelAnnouncement announcement;
}

/// <summary>Announces the hero who leads the enemies. The fight starts just before the banner slides out.</summary>
public sealed class LevelAnnouncement(SceneObject root) : LevelPart(root)
{
    const float FightDelay = 2, Seconds = 2.5f;

    [PopupField("BG/Name")] Text heroName;
    [PopupField("BG/hero_skeletal")] SceneObject heroSkeletal;

    Tween? sequence;

    public bool IsOn => rootObj.Active;

    public void Announce(int heroId, Action startFight)
    {
        rootObj.Active = true;
        GameAudio.PlayAudioInQ5R8(AudioID.LaunchMarch);
        loadSkeletalAni(heroId);
        sequence = Tween.Chain(
            Tween.Pause(FightDelay).OnEnd(startFight),
            Tween.Pause(Seconds - FightDelay).OnEnd(() => rootObj.Alive?.Active = false));
    }

    public override void OnPause() => End();

    protected override void OnHidden() => End();

    void loadSkeletalAni(int heroId)
    {
        var hero = CH<CR8Hero>.I(heroId);
        heroName.Value = hero == null ? "" : LocalizationMgr.Get(hero.Name);
        HeroFigure.Show(heroSkeletal, hero);
    }

    void End()
    {
        sequence?.Kill();
        rootObj.Active = false;
    }
}
