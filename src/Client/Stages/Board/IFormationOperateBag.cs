namespace Dizi;

/// <summary>The screen that shows the bag, as the board sees it while a cell is carried.</summary>
public interface IFormationOperateBag
{
    /// <summary>Called when the pointer comes to rest on a soldier; with null when it has left him.</summary>
    void OnPointedAt(TBaseArmyFormation? army);

    void OnBeginCatch(TBaseArmyFormation army);

    /// <param name="lastPos">The cell that was under the finger before; -1 for none.</param>
    /// <param name="curPos">The cell that is under the finger; -1 for none.</param>
    /// <returns>True while the screen shows the soldier itself.</returns>
    bool OnCatching(TBaseArmyFormation army, int lastPos, int curPos);

    void OnCatchCanceled();

    /// <summary>A click on a free cell leads on to who could stand there.</summary>
    bool TakesFreeCells { get; }

    void OnFreeCellClicked();

    /// <summary>
    /// Called when a soldier is dropped beside the board. Tells whether that was on the bag, on the recycling button, or on a card of the
    /// bag, whose ids it gives.
    /// </summary>
    void OnPutDown(TBaseArmyFormation army, out bool putBag, out bool recycle, out int armyId, out long id);
}
