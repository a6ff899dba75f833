namespace Skeln;

/// <summary>One group of outside services, such as analytics. Smaller orders are started and driven first.</summary>
public abstract class SDKBase(string identifyId, int order)
{
    public string IdentifyID => identifyId;
    public int Order => order;

    public virtual void SDKInit() { }
    public virtual void SDKUpdate() { }
    public virtual void SDKRelease() { }
    public virtual void SDKAppFocusChange(bool isFocus) { }
    public virtual void SDKAppPauseChange(bool isPause) { }
}
