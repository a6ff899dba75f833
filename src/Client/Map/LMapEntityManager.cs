namespace Logic;

[Later("Map")]
public sealed class LMapEntityManager : Ins<LMapEntityManager>
{
    public EntityInfo? GetEntityInfo(long id) => null;
    public void Init() { }
    public void DeInit() { }
    public bool Inited => false;
}
