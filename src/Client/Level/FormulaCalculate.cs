namespace Logic;

[Later("Level")]
public static class FormulaCalculate
{
    public static bool mIsShowLog;
}
