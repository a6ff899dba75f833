namespace Platform;

public sealed class Font : Resource;
