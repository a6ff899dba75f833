/*
 * Passes each call on to a new ItemNewWidget made for the given cell, for callers that fill a cell
 * once and don't need the widget afterwards.
 */
namespace Public;

/// <summary>Fills an item cell without keeping its widget.</summary>
public static class UIItemNewUtils
{
    public static ItemNewWidget GetItemNew(SceneObject? itemObj) => new(itemObj);

    public static void SetData(SceneObject? itemObj, TypIDVal reward, bool needTips = true, bool needName = false, bool needCount = true) =>
        GetItemNew(itemObj).SetData(reward, needTips, needName, needCount);

    public static void SetData(
        SceneObject? itemObj, CValTypId_isi reward, bool needTips = true, bool needName = false, bool needCount = true) =>
        GetItemNew(itemObj).SetData(reward, needTips, needName, needCount);

    /// <summary>
    /// Takes the look directly instead of a reward. Unlike the other overloads, it has tips off by
    /// default.
    /// </summary>
    public static void SetData(
        SceneObject? itemObj, int quality, string iconDiaplayKey, string count, bool needTips = false, string name = "",
        string desc = "") =>
        GetItemNew(itemObj).SetData(quality, iconDiaplayKey, count, needTips, name, desc);
}
