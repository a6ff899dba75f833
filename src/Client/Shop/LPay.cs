namespace Logic;

[Later("Shop")]
public sealed class LPay : Ins<LPay>
{
    /// <summary>A purchase has taken the player to the store.</summary>
    public bool buyState;

    public void Init() { }
    public void Clear() { }
    public void DoInitSDK() { }
}
