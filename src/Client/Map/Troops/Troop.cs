using Skeln.Act;
using Skeln.Map;

namespace G4;

/// <summary>
/// The figures of a troop: a hero, soldiers, perhaps a dragon. They stand around its middle as its formation says, walk when it marches,
/// and fall as it loses.
/// </summary>
public sealed class Troop(long id, SceneObject root)
{
    const float SoldierSize = 1.36f, HeroSize = 1.56f, GiantSize = 3.2f, DragonSize = .9f;

    /// <summary>Units in a second that a shot flies.</summary>
    const float ShotSpeed = 9;

    /// <summary>All figures: first the leaders, then the soldiers.</summary>
    readonly List<Soldier> units = [];

    readonly List<Soldier> soldiers = [];

    /// <summary>The hero, the dragon or the giant. They never fall.</summary>
    readonly List<Soldier> leaders = [];

    Formation formation = FormationUtils.GetFormationByName("PlayerTroopMarch");
    Vector3 direction = -Vector3.UnitX;
    bool isMarching;
    Slots? places;
    int lod = MapMgr.CurrentLod;

    public IReadOnlyList<Soldier> GetAllSoldiers() => soldiers;

    /// <param name="hero">0 for a troop without one.</param>
    /// <param name="soldierIds">One figure for each, from the front to the back.</param>
    /// <param name="cloth">The name of the material that dyes the soldiers.</param>
    /// <param name="dragonLevel">The level of the dragon that flies along; 0 for none.</param>
    public void CreateTroop(int hero, IReadOnlyList<int> soldierIds, string cloth, int dragonLevel)
    {
        Destroy();
        AddLeader("hero", SoldierHelper.GenerateDisplayHeroInfo(hero, 0), HeroSize);
        AddLeader("dragon", SoldierHelper.GenerateDisplayDragonInfo(dragonLevel), DragonSize);

        var dye = ResourceMgr.LoadMaterial($"Assets/q5/Res/Map/Troop/{cloth}.mat");
        foreach (var (index, soldierId) in soldierIds.Index())
        {
            var look = SoldierHelper.GenerateDisplaySoldierInfo(soldierId, index, isOwn: cloth == "mine");
            Add(soldiers, "soldier", look, dye, SoldierSize);
        }

        TakePlaces();
    }

    /// <summary>Makes a single large figure, without soldiers.</summary>
    /// <param name="giant">The name of the pictures.</param>
    public void CreateGiant(string giant)
    {
        Destroy();
        AddLeader("hero", SoldierHelper.GiantInfo(giant), GiantSize);
        TakePlaces();
    }

    /// <summary>Changes the formation. All walk to their new places.</summary>
    public void SetFormation(string name)
    {
        var wanted = FormationUtils.GetFormationByName(name);
        if (wanted == formation) return;

        formation = wanted;
        TakePlaces();
    }

    public float GetTroopUnitScale(float cameraHeight) => formation.unitScales.At(cameraHeight);

    /// <summary>All stand in their places at once, or come out one after another, as through a gate.</summary>
    public void Appear(bool oneByOne)
    {
        const float secondsForUnit = .35f;
        float front = units.Select(unit => unit.Slot.Y).DefaultIfEmpty().Max();
        foreach (var unit in units)
            unit.Appear(direction, oneByOne ? (front - unit.Slot.Y) * secondsForUnit : -1);
    }

    /// <summary>Looks that way, and walks it if it marches.</summary>
    public void Face(Vector3 towards, bool marches)
    {
        if (towards.XZ.LengthSquared() <= .001f) towards = direction;
        if (marches == isMarching && towards == direction) return;

        isMarching = marches;
        direction = towards;
        foreach (var unit in units) unit.Wake();
    }

    public void Update(float deltaTime)
    {
        if (lod != MapMgr.CurrentLod)
        {
            lod = MapMgr.CurrentLod;
            if (formation.FindSlots(lod, soldiers.Count) != places) TakePlaces();
        }

        foreach (var unit in units)
            if (!unit.IsAtRest || isMarching) unit.Update(deltaTime, isMarching, direction);
    }

    /// <summary>Everybody strikes once.</summary>
    /// <param name="way">The way to the target.</param>
    public void Attack(long target, Vector3 way)
    {
        float flight = way.Length() / ShotSpeed;
        foreach (var unit in units) unit.Attack(target, flight);
        foreach (string act in units.Select(unit => unit.ChooseTroopAttack()).OfType<string>().Distinct())
            Perform(act, target);
    }

    /// <summary>
    /// Soldiers of one kind strike those of one kind of another troop, or its leaders when none of them are left. How many strike at once
    /// depends on their kind.
    /// </summary>
    public void Attack(int soldierType, Troop target, int targetType)
    {
        var strikers = GetSoldierByType(soldierType);
        var struck = target.GetSoldierByType(targetType);
        if (struck is []) struck = target.leaders;
        if (strikers.Count == 0 || struck.Count == 0)
        {
            D.Log("[Troop] attack error! no {0} soldier can attack", strikers.Count == 0 ? "atk" : "def");
            return;
        }

        foreach (var (index, striker) in strikers.Index())
        {
            var opponent = struck[index < struck.Count ? index : Random.Shared.Next(struck.Count)];
            striker.AttackSoldier(opponent, Vector3.Distance(striker.Position, opponent.Position) / ShotSpeed);
        }
    }

    public void CastSkill()
    {
        if (leaders is [var leader, ..]) leader.CastSkill();
    }

    /// <summary>Shows a blow that one of them takes.</summary>
    public void UnderAttack()
    {
        var standing = units.Where(unit => !unit.IsDead).ToArray();
        if (standing.Length > 0) standing[Random.Shared.Next(standing.Length)].UnderAttack();
    }

    /// <summary>Leaves as many soldiers standing as the troop has strength; the last falls with it.</summary>
    public void CheckSoldierDead(float strength)
    {
        int alive = (int)MathF.Ceiling(strength * soldiers.Count);
        foreach (var soldier in soldiers.Skip(alive)) soldier.Dead();
    }

    /// <summary>Lets those who fell get up again after the fight.</summary>
    public void Restore() => soldiers.ForEach(soldier => soldier.Restore());

    public void Cheer()
    {
        foreach (var unit in units) unit.Cheer();
    }

    public void Destroy()
    {
        foreach (var unit in units) unit.Destroy();
        units.Clear();
        soldiers.Clear();
        leaders.Clear();
    }

    void AddLeader(string kind, G4SoldierInfo? look, float size)
    {
        if (look != null) Add(leaders, kind, look, cloth: null, size);
    }

    void Add(List<Soldier> group, string kind, G4SoldierInfo look, Material? cloth, float size)
    {
        var unit = new Soldier(id, kind, look, root, cloth, size);
        group.Add(unit);
        units.Add(unit);
    }

    /// <summary>The soldiers of that kind that would strike now.</summary>
    List<Soldier> GetSoldierByType(int soldierType)
    {
        var standing = soldiers.FindAll(soldier => !soldier.IsDead && soldier.SoldierType == soldierType);
        if (standing is []) return standing;

        int most = standing[0].MaxAttackCount;
        return standing.Count <= most ? standing : [.. standing.Shuffle().Take(most)];
    }

    void Perform(string act, long target) => ActMgr.StartActSet(act, Soldier.GetNextActName(), new Dictionary<string, string>
    {
        ["source"] = $"{id}",
        ["target"] = $"{target}",
    });

    /// <summary>Gives everybody a place. From higher up there may be places for a few only; the others aren't seen then.</summary>
    void TakePlaces()
    {
        places = formation.FindSlots(lod, soldiers.Count);
        foreach (var (index, soldier) in soldiers.Index())
        {
            soldier.HasPlace = index < places.soldiers.Count;
            if (soldier.HasPlace) soldier.Slot = places.soldiers[index];
        }

        foreach (var (index, leader) in leaders.Index())
            leader.Slot = index == 0 ? places.hero : places.dragon;

        foreach (var unit in units) unit.Wake();
    }
}
