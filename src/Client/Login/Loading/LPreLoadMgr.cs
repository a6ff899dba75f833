namespace Logic;

/// <summary>Loads the assets listed in the preloading table, one per frame.</summary>
public sealed class LPreLoadMgr : Ins<LPreLoadMgr>
{
    enum Kind { Template = 1, Sound, Text, Shader }

    bool isLoadDone;

    public void Init()
    {
        if (!isLoadDone && !RoutineMgr.HasRoutine(nameof(LPreLoadMgr)))
            RoutineMgr.StartRoutine(LoadAll(), nameof(LPreLoadMgr));
    }

    IEnumerator LoadAll()
    {
        foreach (var row in CH<CR8Preloading>.Is())
        {
            if (row.ResStr != "") Load((Kind)row.Type, row.ResStr);
            yield return null;
        }

        isLoadDone = true;
    }

    static EngineObject? Load(Kind kind, string path) => kind switch
    {
        Kind.Template => ResourceMgr.LoadResource<SceneObject>(path, isClone: false),
        Kind.Sound => ResourceMgr.LoadResource<Sound>(path),
        Kind.Text => ResourceMgr.LoadResource<TextAsset>(path),
        Kind.Shader => Shader.Find(path),
        _ => null,
    };
}
