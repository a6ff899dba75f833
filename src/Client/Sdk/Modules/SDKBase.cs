namespace Skeln;

/// <summary>A group of external services, such as analytics. Modules with a lower order are started and updated first.</summary>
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
