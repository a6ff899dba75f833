namespace Dizi;

/// <summary>Interface of the screen with the bag, which the board uses while a soldier is dragged.</summary>
public interface IFormationOperateBag
{
    /// <summary>Called when the pointer moves onto a soldier, or with null when it leaves them.</summary>
    void OnHovered(TBaseArmyFormation? army);

    void OnBeginCatch(TBaseArmyFormation army);

    /// <param name="lastPos">The cell that was under the finger before; -1 for none.</param>
    /// <param name="curPos">The cell that is under the finger; -1 for none.</param>
    /// <returns>True if the screen shows the soldier, so that the board must hide them.</returns>
    bool OnCatching(TBaseArmyFormation army, int lastPos, int curPos);

    void OnCatchCanceled();

    /// <summary>Whether a click on a free cell offers the soldiers that could be placed there.</summary>
    bool AcceptsFreeCells { get; }

    void OnFreeCellClicked();

    /// <summary>
    /// Called when a soldier is dropped outside the board. Returns whether this was on the bag, on the recycling button, or on a card in
    /// the bag, with the card's ids.
    /// </summary>
    void OnPutDown(TBaseArmyFormation army, out bool putBag, out bool recycle, out int armyId, out long id);
}
