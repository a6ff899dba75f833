namespace Logic;

[Later("Social")]
public sealed class LUnifyPlayerInfoCache : Ins<LUnifyPlayerInfoCache>
{
    public void Init() { }
    public void DeInit() { }
}
