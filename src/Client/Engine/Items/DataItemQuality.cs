/*
 * Holds the attributes, costs and experience of an item at one level and quality, stored under an
 * id that packs all three numbers. Entries with key 0 are skipped when added.
 */
namespace GameEngine;

/// <summary>One kind of item at one level and quality.</summary>
public sealed class DataItemQuality(uint id, byte lv, byte quality) : Data(calculateID(id, lv, quality))
{
    readonly List<KeyValuePair<int, int>> attributes = [], costs = [];
    uint exp;

    /// <summary>
    /// Id 12, level 3, quality 4 gives 12003004. A byte is at most 255, so the parts can't overlap;
    /// ids up to 4294 fit into the uint.
    /// </summary>
    public static uint calculateID(uint id, byte lv, byte quality) => id * 1000000 + lv * 1000u + quality;

    public uint getItemId() => id;
    public byte getLevel() => lv;
    public byte getQuality() => quality;
    public uint getExp() => exp;
    public void setExp(uint exp) => this.exp = exp;
    public List<KeyValuePair<int, int>> getAttributeList() => attributes;
    public List<KeyValuePair<int, int>> getCostList() => costs;

    public void addAttribute(int key, int val)
    {
        if (key != 0) attributes.Add(new(key, val));
    }

    public void addCost(int key, int val)
    {
        if (key != 0) costs.Add(new(key, val));
    }
}
