namespace Dizi;

/// <summary>The bag beside the board. The board notifies it of what the player does with the soldiers there.</summary>
public interface IFormationOperateBag
{
    /// <param name="army">The soldier under the pointer; null for none.</param>
    void OnHovered(TBaseArmyFormation? army);

    void OnBeginCatch(TBaseArmyFormation army);

    /// <param name="lastPos">The unlocked cell that was under the finger before; -1 for none.</param>
    /// <param name="curPos">The cell that is under the finger; -1 for none.</param>
    /// <returns>True if the bag shows the soldier as a card, so that the board must hide them.</returns>
    bool OnCatching(TBaseArmyFormation army, int lastPos, int curPos);

    void OnCatchCanceled();

    /// <summary>Whether the player can click on free cells.</summary>
    bool AcceptsFreeCells { get; }

    void OnFreeCellClicked();

    /// <summary>
    /// Called when a soldier or hero isn't dropped on a cell. Returns whether they are on the bag, on the recycling button, or on a
    /// matching card in the bag, with the card's ids.
    /// </summary>
    void OnPutDown(TBaseArmyFormation army, out bool putBag, out bool recycle, out int armyId, out long id);
}
