using System.Text.RegularExpressions;

namespace Guide;

/// <summary>Converts the cells of a guide row into the data for its step.</summary>
public static partial class GuideHelper
{
    /// <summary>Returns null if the row is marked as new, or if its action is neither a click nor a drag.</summary>
    public static GuideBase_Q5? GenGuideAction(CR8Guide row) => (row.UseNew, row.Action) switch
    {
        (1, _) => null,
        (_, 1) => new ClickUIGuideInfo(row),
        (_, 2) => new SwipLandGuideInfo(row),
        _ => null,
    };

    /// <summary>Drops the numbers that an editor gives to copies: "Btn (1)/Cell[2]" becomes "Btn/Cell".</summary>
    public static List<string> GetMobileDeviceTemplatePath(IEnumerable<string> paths)
    {
        return [.. paths.Select(path => string.Join('/', path.Split('/').Select(WithoutNumber)))];

        static string WithoutNumber(string node) => NumberInBrackets().Replace(node.Split(' ')[0], "");
    }

    /// <summary>Whether a text cell has content. A 0 also means that it is empty.</summary>
    internal static bool IsFilled([System.Diagnostics.CodeAnalysis.NotNullWhen(true)] string? cell) => cell is not (null or "" or "0");

    /// <summary>Missing numbers are 0.</summary>
    internal static Vector3 ToPoint(IReadOnlyList<int> cell) =>
        new(cell.ElementAtOrDefault(0), cell.ElementAtOrDefault(1), cell.ElementAtOrDefault(2));

    internal static UIDialogData DialogOf(CR8Guide row) => new()
    {
        content = row.DialogueTxt,
        tittle = row.DialogueTitle,
        DialogRoleID = row.DialogueRole,
        audioID = row.Dubbing,
        roleDir = row.RoleDirection == 2,
        bgHeight = row.TxtScale,
    };

    [GeneratedRegex(@"\[[^\[]*\][^\[]*$")]
    private static partial Regex NumberInBrackets();
}
