namespace Logic;

public static class UIAccountHelper
{
    public static string GetServerShowText(int num, string name) => $"#{num} {name}";
}
