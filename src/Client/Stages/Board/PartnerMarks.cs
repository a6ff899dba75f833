using Dizi.Game.Utils;

namespace Dizi;

/// <summary>Marks with whom the soldier under the mouse could merge, while nobody is lifted.</summary>
sealed class PartnerMarks
{
    const int NoCell = TBaseArmyFormation.NoPosition;

    readonly List<SceneObject> hits = [];

    /// <summary>The cell of the soldier whose partners are marked.</summary>
    int pointedAt = NoCell;

    /// <summary>Where the pointer was when <see cref="pointedAt"/> was found.</summary>
    Vector2 pointer;

    /// <param name="bag">Hears who is under the pointer, too.</param>
    public void FollowPointer(IFormationOperateBag? bag)
    {
        if (Input.Pointer == pointer) return;

        pointer = Input.Pointer;
        var cell = SoldierAt(pointer);
        int pos = cell?.posId ?? NoCell;
        if (pos == pointedAt) return;

        pointedAt = pos;
        TerrainMgr.I.SetMergeableMatricesSelectEff(cell?.armyId ?? 0, pos, isShow: cell != null);
        bag?.OnPointedAt(cell);
    }

    /// <summary>Lets whoever is under the pointer afterwards be shown anew.</summary>
    public void Forget()
    {
        pointedAt = NoCell;
        pointer = default;
    }

    TBaseArmyFormation? SoldierAt(Vector2 point)
    {
        if (Input.IsFinger) return null; // It points at nobody once it has lifted.

        UIInput.Hits(point, hits);

        // While it is pressed it may carry a card of the bag, whose own partners are marked.
        bool points = Input.Touches.IsEmpty && hits.Count == 0 && InputHandleDataLocator.I.Current?.IsResponseDragHandle() == true;
        if (!points) return null;

        var cell = SynthesisController.PickFormation(LayerUtils.CLICK_FORMATION_RAY_LAYER, point);
        return cell is { armyId: not 0, IsHero: false } ? cell : null;
    }
}
