namespace Logic;

[Later("Login")]
public sealed class UI3DEffectMgr : Ins<UI3DEffectMgr>
{
    public void Init() { }
    public void DeInit() { }
}
