namespace Logic;

[Later("Map")]
public sealed class LMapEntityManager : SessionIns<LMapEntityManager>
{
    public EntityInfo? GetEntityInfo(long id) => null;
    public void Init() { }
    public bool Inited => false;
}
