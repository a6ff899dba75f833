using Dizi.Game.Utils;

namespace Dizi;

/// <summary>Marks the soldiers that the one under the mouse could merge with, while none is being dragged.</summary>
sealed class PartnerMarks
{
    const int NoCell = TBaseArmyFormation.NoPosition;

    readonly List<SceneObject> hits = [];

    int hoveredPos = NoCell;

    /// <summary>Position of the pointer when the soldier under it was last checked.</summary>
    Vector2 pointer;

    /// <param name="bag">Also notified of the soldier under the pointer.</param>
    public void FollowPointer(IFormationOperateBag? bag)
    {
        if (Input.Pointer == pointer) return;

        pointer = Input.Pointer;
        var cell = SoldierAt(pointer);
        int pos = cell?.posId ?? NoCell;
        if (pos == hoveredPos) return;

        hoveredPos = pos;
        TerrainMgr.I.SetMergeableMatricesSelectEff(cell?.armyId ?? 0, pos, isShow: cell != null);
        bag?.OnHovered(cell);
    }

    /// <summary>Makes the next call of <see cref="FollowPointer"/> check the soldier again, even if the pointer hasn't moved.</summary>
    public void Reset()
    {
        hoveredPos = NoCell;
        pointer = default;
    }

    TBaseArmyFormation? SoldierAt(Vector2 point)
    {
        if (Input.IsFinger) return null; // A finger that isn't touching the screen doesn't point at anything.

        UIInput.FindHits(point, hits);

        // While the mouse button is pressed, the player may be dragging a card from the bag, and its own partners are marked.
        bool points = Input.Touches.IsEmpty && hits.Count == 0 && InputHandleDataLocator.I.Current?.IsResponseDragHandle() == true;
        if (!points) return null;

        var cell = SynthesisController.PickFormation(LayerUtils.CLICK_FORMATION_RAY_LAYER, point);
        return cell is { armyId: not 0, IsHero: false } ? cell : null;
    }
}
