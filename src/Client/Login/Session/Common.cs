namespace Logic;

/// <summary>Checks that many features share. Code outside this namespace has to write Logic.Common.</summary>
public static class Common
{
    /// <summary>True for success. If a request is refused, the player has usually been told before any handler is called.</summary>
    public static bool CheckErrorCode(ErrCode code) => code == ErrCodeSuccess;

    /// <summary>Turns a kind of soldier into the soldier of the level that the castle trains. Other ids stay as they are.</summary>
    public static int GetSoldierId(int id) =>
        id < CArmy.IdsPerKind ? id * CArmy.IdsPerKind + SkillGameData.I.MaxTrainingLevel : id;

    public static bool IsEmptyConfig(string? str) => str is null or "" or "{}";
}
