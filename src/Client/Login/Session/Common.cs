namespace Logic;

/// <summary>Checks that many features share. Outside this namespace it is written Logic.Common.</summary>
public static class Common
{
    /// <summary>True for success. A refused request has brought its toast before any handler hears the answer.</summary>
    public static bool CheckErrorCode(ErrCode code) => code == ErrCodeSuccess;

    /// <summary>Turns a kind of soldier (up to 999) into the soldier of the level that the castle trains. Other ids stay.</summary>
    public static int GetSoldierId(int id) =>
        id > 999 ? id : id * 1000 + (SkillGameData.I.MTechs.GetValueOrDefault(TechType.Castle)?.TrainLv ?? 1);

    public static bool IsEmptyConfig(string? str) => str is null or "" or "{}";
}
