/// <summary>The result of uploading a file to the service platform, with an entry for each of its regions.</summary>
public sealed record ResponseJsonResult(ResponseJsonResultItem? cn, ResponseJsonResultItem? en);

public sealed record ResponseJsonResultItem(int code, string? visit_url);
