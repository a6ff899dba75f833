namespace Public;

public static partial class PublicFunc
{
    /// <summary>Returns the first amount with this id, or 0 if there is none.</summary>
    public static double ValFromTpyIDValList(int id, IEnumerable<TypIDVal> typIDVal_list) =>
        typIDVal_list.FirstOrDefault(amount => amount.ID == id)?.val ?? 0;

    public static double SumValOfTpyIDValList(IEnumerable<TypIDVal>? typIDVal_list) =>
        typIDVal_list?.Sum(amount => (double)amount.val) ?? 0;

    /// <summary>Returns the first speed with this id, or 0 if there is none.</summary>
    public static double SpeedFromGatherSpeedList(int id, IEnumerable<GatherSpeed> speedList) =>
        speedList.FirstOrDefault(speed => speed.ID == id)?.val ?? 0;

    /// <summary>A price in a single type of asset.</summary>
    public sealed class RssConsume
    {
        public string Typ = "";
        public int Id;
        public long Val;

        public CValTypId_isi ToCValTypId() => new() { Typ = Typ, Id = Id, Val = int.CreateSaturating(Val) };
    }
}
