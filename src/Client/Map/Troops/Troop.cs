using Skeln.Act;
using Skeln.Map;

namespace G4;

/// <summary>
/// The figures of a troop: a hero, soldiers and possibly a dragon. They are arranged in a formation, walk while the troop marches, and die
/// as it loses strength.
/// </summary>
public sealed class Troop(long id, SceneObject root)
{
    const float SoldierSize = 1.36f, HeroSize = 1.56f, GiantSize = 3.2f, DragonSize = .9f;

    /// <summary>Speed of projectiles, in units per second.</summary>
    const float ShotSpeed = 9;

    /// <summary>All figures: first the leaders, then the soldiers.</summary>
    readonly List<Soldier> units = [];

    readonly List<Soldier> soldiers = [];

    /// <summary>The hero, dragon or giant. They never die.</summary>
    readonly List<Soldier> leaders = [];

    Formation formation = FormationUtils.GetFormationByName("PlayerTroopMarch");
    Vector3 direction = -Vector3.UnitX;
    bool isMarching;
    Slots? places;
    int lod = MapMgr.CurrentLod;

    public IReadOnlyList<Soldier> GetAllSoldiers() => soldiers;

    /// <param name="hero">0 for a troop without a hero.</param>
    /// <param name="soldierIds">One per figure, in the order of the formation's positions.</param>
    /// <param name="materialName">Name of the material that colours the soldiers.</param>
    /// <param name="dragonLevel">Level of the dragon; 0 if there is none.</param>
    public void CreateTroop(int hero, IReadOnlyList<int> soldierIds, string materialName, int dragonLevel)
    {
        Destroy();
        AddLeader("hero", SoldierHelper.GenerateDisplayHeroInfo(hero, 0), HeroSize);
        AddLeader("dragon", SoldierHelper.GenerateDisplayDragonInfo(dragonLevel), DragonSize);

        var dye = ResourceMgr.LoadMaterial($"Assets/q5/Res/Map/Troop/{materialName}.mat");
        foreach (var (index, soldierId) in soldierIds.Index())
        {
            var info = SoldierHelper.GenerateDisplaySoldierInfo(soldierId, index, isOwn: materialName == "mine");
            Add(soldiers, "soldier", info, dye, SoldierSize);
        }

        AssignSlots();
    }

    /// <summary>Creates a single giant without soldiers.</summary>
    /// <param name="giant">Name of the pictures.</param>
    public void CreateGiant(string giant)
    {
        Destroy();
        AddLeader("hero", SoldierHelper.GiantInfo(giant), GiantSize);
        AssignSlots();
    }

    /// <summary>Changes the formation. The figures walk to their new positions.</summary>
    public void SetFormation(string name)
    {
        var newFormation = FormationUtils.GetFormationByName(name);
        if (newFormation == formation) return;

        formation = newFormation;
        AssignSlots();
    }

    public float GetTroopUnitScale(float cameraHeight) => formation.unitScales.At(cameraHeight);

    /// <summary>Shows all figures at their positions, either immediately or row by row, as if they were coming through a gate.</summary>
    public void Appear(bool oneByOne)
    {
        const float secondsForUnit = .35f;
        float front = units.Select(unit => unit.Slot.Y).DefaultIfEmpty().Max();
        foreach (var unit in units)
            unit.Appear(direction, oneByOne ? (front - unit.Slot.Y) * secondsForUnit : -1);
    }

    /// <summary>Sets the direction of the troop, and whether it is marching.</summary>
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
            if (formation.FindSlots(lod, soldiers.Count) != places) AssignSlots();
        }

        foreach (var unit in units)
            if (!unit.IsIdle || isMarching) unit.Update(deltaTime, isMarching, direction);
    }

    /// <summary>Makes all living figures attack once.</summary>
    /// <param name="toTarget">Vector to the target.</param>
    public void Attack(long target, Vector3 toTarget)
    {
        float flight = toTarget.Length() / ShotSpeed;
        foreach (var unit in units) unit.Attack(target, flight);
        foreach (string act in units.Select(unit => unit.ChooseTroopAttack()).OfType<string>().Distinct())
            Perform(act, target);
    }

    /// <summary>
    /// Makes the soldiers of one kind attack those of one kind in another troop, or its leaders if there are none left. The number of
    /// attackers is limited for each kind.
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

    /// <summary>Shows a hit on a random figure.</summary>
    public void UnderAttack()
    {
        var standing = units.Where(unit => !unit.IsDead).ToArray();
        if (standing.Length > 0) standing[Random.Shared.Next(standing.Length)].UnderAttack();
    }

    /// <summary>Lets soldiers die until only this fraction of them is left. At 0, the last one dies.</summary>
    public void CheckSoldierDead(float strength)
    {
        int alive = (int)MathF.Ceiling(strength * soldiers.Count);
        foreach (var soldier in soldiers.Skip(alive)) soldier.Dead();
    }

    /// <summary>Brings dead soldiers back to life after a fight.</summary>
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

    void AddLeader(string kind, G4SoldierInfo? info, float size)
    {
        if (info != null) Add(leaders, kind, info, material: null, size);
    }

    void Add(List<Soldier> group, string kind, G4SoldierInfo info, Material? material, float size)
    {
        var unit = new Soldier(id, kind, info, root, material, size);
        group.Add(unit);
        units.Add(unit);
    }

    /// <summary>Returns the living soldiers of this kind, limited to the number that can attack at the same time.</summary>
    List<Soldier> GetSoldierByType(int soldierType)
    {
        var standing = soldiers.FindAll(soldier => !soldier.IsDead && soldier.SoldierType == soldierType);
        if (standing is []) return standing;

        int maxCount = standing[0].MaxAttackCount;
        return standing.Count <= maxCount ? standing : [.. standing.Shuffle().Take(maxCount)];
    }

    void Perform(string act, long target) => ActMgr.StartActSet(act, Soldier.GetNextActName(), new Dictionary<string, string>
    {
        ["source"] = $"{id}",
        ["target"] = $"{target}",
    });

    /// <summary>Assigns a position to each figure. Soldiers for whom the formation has none are hidden.</summary>
    void AssignSlots()
    {
        places = formation.FindSlots(lod, soldiers.Count);
        foreach (var (index, soldier) in soldiers.Index())
        {
            soldier.HasSlot = index < places.soldiers.Count;
            if (soldier.HasSlot) soldier.Slot = places.soldiers[index];
        }

        foreach (var (index, leader) in leaders.Index())
            leader.Slot = index == 0 ? places.hero : places.dragon;

        foreach (var unit in units) unit.Wake();
    }
}
