namespace Dizi.UI;

/// <summary>A level from 1 to 15 as up to five stars, in one of three rows "Star1" to "Star3".</summary>
public sealed class CompSoldierStar(SceneObject root)
{
    /// <summary>Number of rows, and number of stars per row.</summary>
    const int StarLevel = 3, StarNum = 5;
    const float ClipSpeed = 3.5f;

    readonly SceneObject[] rows = [.. Enumerable.Range(1, StarLevel).Select(number => Row(root, number))];

    public void SetLv(int lv)
    {
        int level = Math.Clamp(lv, 1, StarLevel * StarNum);
        var (shown, last) = Math.DivRem(level - 1, StarNum);
        for (int row = 0; row < StarLevel; row++) rows[row].Active = row == shown;
        for (int star = 0; star < StarNum; star++)
            rows[shown].Child($"{star + 1}").Active = star <= last;
    }

    public void SetActive(bool isActive)
    {
        foreach (var row in rows) row.Active = isActive;
    }

    static SceneObject Row(SceneObject root, int number)
    {
        var row = root.Child($"Star{number}");
        row.Find<Animation>()?.Find($"UISoldierMaxUpgrade_Star1_0{number}")?.Speed = ClipSpeed;
        return row;
    }
}
