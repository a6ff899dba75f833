using G4;
using Skeln.Map;

namespace Render;

/// <summary>
/// A rally that defends a relay. Each member is shown as a small troop at a slot of the relay's model, facing away from its centre.
/// </summary>
public sealed class RelayDefendTroop
{
    readonly List<RelayDefendChildTroop> childTroops = [];
    readonly List<(BuildingParts Place, Action<bool> Listener)> slots = [];

    /// <param name="slotRoot">Parent of the slots. Members without a slot aren't shown.</param>
    public RelayDefendTroop(long id, SceneObject slotRoot)
    {
        var rally = LMapEntityManager.I.GetEntityInfo(id);
        Position = rally?.Position ?? default;
        foreach (var (index, slot) in slotRoot.Children.Index())
        {
            var place = slot.Get<ResourceBuildingLODControl>().parts;
            Action<bool> listener = visible => OnSlotVisibleChanged(index, visible);
            place.visiableChangedEvent += listener;
            slots.Add((place, listener));

            if (rally?.RallyTroop?.troops.ElementAtOrDefault(index) is not { } member) continue;

            var troop = new RelayDefendChildTroop(member, index, slot.Transform.Position, slotRoot.Transform.Position);
            troop.SetActive(place.isVisible);
            childTroops.Add(troop);
        }
    }

    /// <summary>Position of the rally on the map.</summary>
    public Vector3 Position { get; }

    public IEnumerable<Troop> GetTroopControllers() => childTroops.Select(child => child.TroopController);

    public void DestroyRallyTroop()
    {
        foreach (var child in childTroops) child.Destroy();
        foreach (var (place, listener) in slots) place.visiableChangedEvent -= listener;
        childTroops.Clear();
        slots.Clear();
    }

    void OnSlotVisibleChanged(int index, bool visible)
    {
        if (index < childTroops.Count) childTroops[index].SetActive(visible);
    }
}

/// <summary>The small troop of one member. Hidden when the camera rises, and shown again together with its slot.</summary>
public sealed class RelayDefendChildTroop
{
    const float HideHeight = 26;
    const int Figures = 3;

    readonly SceneObject root;

    public RelayDefendChildTroop(EntityInfo member, int index, Vector3 place, Vector3 relayCenter)
    {
        long id = member.ID + index;
        root = new($"{id}");
        root.Transform.Position = place;

        int soldier = member.PlayerTroop?.FindMaxCountSoldier() ?? 0;
        TroopController = new(id, root);
        TroopController.SetFormation(nameof(RelayDefendTroop));
        TroopController.CreateTroop(0, [.. Enumerable.Repeat(soldier, Figures)], MapOwner.Of(member), dragonLevel: 0);
        TroopController.Face(place - relayCenter, marches: false);
        TroopController.Appear(oneByOne: false);
        FrameUpdateMgr.RegisterRenderingUpdate(this, Update);
    }

    public Troop TroopController { get; }

    public bool IsActive => root.Active;

    public void SetActive(bool active) => root.Active = active;

    public void Destroy()
    {
        FrameUpdateMgr.UnregisterRenderingUpdate(this);
        TroopController.Destroy();
        root.Destroy();
    }

    void Update(float deltaTime)
    {
        if (IsActive && MapCameraMgr.currentCameraHeight > HideHeight) SetActive(false);
        if (IsActive) TroopController.Update(deltaTime);
    }
}
