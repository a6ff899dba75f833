using Game.Sprite;
using Game.Sprite.Fight;
using static Game.Sprite.SpriteConfig;

namespace Game.Level;

/// <summary>The heroes in the merge field: some of the player's own, and guests.</summary>
public sealed class FightHero
{
    public const int heroMaxCount = 4;

    readonly List<THero> heroList = [];

    /// <summary>A guest who stays for the duration of an offer, and uses the active skill once per level.</summary>
    THero? temporaryHero;

    /// <summary>Seconds until the temporary hero uses the skill; null if that is done or there is none.</summary>
    float? untilSkill;

    public IReadOnlyList<THero> GetHeroList() => heroList;

    static FightHeroData Places => FightHeroData.I;

    public void InitHero()
    {
        Places.Clear();
        EventMgr.RegisterEvent(TEventType.RefreshLineData, OnRefreshHeroData, this);
        EventMgr.RegisterEvent(TEventType.RefreshHeroData, OnRefreshHeroData, this);
        OnRefreshHeroData();
    }

    public void Dispose()
    {
        EventMgr.UnregisterEvent(this);
        foreach (var hero in heroList) SpriteManager.I.SetIdleSprite(hero);
        heroList.Clear();
        temporaryHero = null;
        Places.Clear();
    }

    public THero? GetHeroById(int cfgId) => heroList.Find(hero => hero.Data.SpriteId == cfgId);

    /// <summary>Returns all heroes to their own positions, with full health.</summary>
    public void ResetAllHero()
    {
        foreach (var hero in heroList) hero.Reset(Places.GetHeroBornPos(hero.Data.SpriteId));
        PrepareSkill();
    }

    /// <summary>Adds a hero whom the player can try out. Returns false if the hero is already in the field or doesn't exist.</summary>
    public bool CreateHeroByTry(TestHeroData guest, int level)
    {
        if (GetHeroById(guest.heroId) != null)
        {
            FloatTips.FloatMsg("HERO TRY ERROR!");
            return false;
        }

        if (CH<CR8Hero>.I(guest.heroId) is not { } row) return false;

        CreateHero(row, level);
        return true;
    }

    public void RemoveHeroTry(int heroId) => RemoveHero(GetHeroById(heroId));

    /// <summary>Adds or removes a temporary hero. Doesn't add one who is already in the field.</summary>
    public void CreatTemporaryHero(int heroId, bool addOrDestroy)
    {
        if (!addOrDestroy)
        {
            RemoveTemporaryHero(heroId);
            return;
        }

        if (GetHeroById(heroId) != null || CH<CR8Hero>.I(heroId) is not { } row) return;

        Places.AddHeroTry(new() { heroId = heroId });
        temporaryHero = CreateHero(row, TableSet.Current.Stage(LevelGameData.I.CurrGameLevel).Id);
        PrepareSkill();
    }

    /// <summary>Called when the speed of the field has changed.</summary>
    public void UpdateHeroMoveAndShootSpeed()
    {
        foreach (var hero in heroList)
        {
            SpritePropUtils.UpdateHeroSpeed(hero.Data, hero.Row);
            hero.UpdateSpeed();
        }
    }

    public void Update(float seconds)
    {
        if (untilSkill is not { } left || FightManager.I.IsFightEnd || temporaryHero is not { Data.IsDie: false } guest)
            return;

        untilSkill = left - seconds;
        if (untilSkill <= 0) TemporaryHeroUseSkill(guest);
    }

    void RemoveTemporaryHero(int heroId)
    {
        RemoveHero(temporaryHero);
        Places.RemoveGuest(heroId);
        temporaryHero = null;
        untilSkill = null;

        // The player may have added the same hero to a line-up in the meantime.
        OnRefreshHeroData();
    }

    void TemporaryHeroUseSkill(THero guest)
    {
        if (MapManager.I.MapInfo_.Alive is not { } map) return;

        untilSkill = null;
        guest.UseActiveSkill(map.MapBattleCenter.Position);
    }

    void PrepareSkill() => untilSkill = temporaryHero == null ? null : AdEventGameData.I.Cfg?.Param3;

    /// <summary>Removes heroes who no longer belong in the field, and adds or updates the others.</summary>
    void OnRefreshHeroData()
    {
        if (Q5R8Config.I.IsUseFightHeroData) return;

        EventMgr.FireEvent(TEventType.RefreshCityHeroBefore);
        var fieldHeroes = LineUpGameData.I.HeroesInField().ToList();
        foreach (var hero in heroList.ToList())
        {
            bool isWanted = fieldHeroes.Exists(owned => owned.ModelId == hero.Data.SpriteId);
            if (!isWanted && !Places.IsGuest(hero.Data.SpriteId)) RemoveHero(hero);
        }

        Places.AssignSlots(fieldHeroes);
        foreach (var owned in fieldHeroes) CreateOrUpdate(owned);
    }

    void CreateOrUpdate(HeroData owned)
    {
        if (GetHeroById(owned.ModelId) is { } present)
        {
            SpritePropUtils.UpdateHeroDate(present.Data, present.Row, owned.Level);
            present.UpdateLevelText();
        }
        else if (owned.HeroCfg is { } row)
        {
            CreateHero(row, owned.Level);
        }
    }

    THero CreateHero(CR8Hero row, int level)
    {
        var data = new SpriteData(SPRITE_TYPE_HERO, row.Id, 0) { ModelId = row.HerorKey };
        SpritePropUtils.UpdateHeroDate(data, row, level);

        var hero = SpriteManager.I.CreateSprite<THero>(data);
        hero.Reset(Places.GetHeroBornPos(row.Id));
        hero.PlayEffectAnim();
        heroList.Add(hero);
        return hero;
    }

    /// <summary>Removes a hero from the field. Monsters who were fighting the hero notice this themselves and walk on.</summary>
    void RemoveHero(THero? hero)
    {
        if (hero == null || !heroList.Remove(hero)) return;

        MapManager.I.Operation?.Heroes.OnHeroLeft(hero);
        SpriteManager.I.SetIdleSprite(hero);
    }
}
