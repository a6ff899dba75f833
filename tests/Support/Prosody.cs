using System.Collections.Concurrent;
using System.Diagnostics;
using System.Net;
using System.Net.Sockets;

namespace Testing;

/// <summary>A real chat server in its own process, which only this machine can reach. ./test unpacks it into artifacts/prosody.</summary>
public sealed class Prosody : IDisposable
{
    public const string Domain = "chat.localhost", Password = "lantern";

    static readonly string Root = Path.Combine(Repo.Artifacts, "prosody");

    readonly TempFolder folder = new();
    readonly ConcurrentQueue<string?> said = new();
    Process process = null!;

    /// <param name="names">The names of the accounts, which all have the same password.</param>
    /// <param name="certificate">A file with a key and a certificate. If given, the server only accepts encrypted connections.</param>
    public Prosody(string[] names, string? certificate = null)
    {
        using (var probe = new TcpListener(IPAddress.Loopback, 0))
        {
            probe.Start();
            Port = ((IPEndPoint)probe.LocalEndpoint).Port;
        }

        string accounts = Directory.CreateDirectory(Path.Combine(folder.Path, "data", Escaped(Domain), "accounts")).FullName;
        foreach (string name in names)
            File.WriteAllText(Path.Combine(accounts, Escaped(name) + ".dat"), $"return {{ password = \"{Password}\" }}");
        File.WriteAllText(ConfigFile, Config(certificate));
        File.WriteAllText(
            StartFile, File.ReadAllText(Path.Combine(Root, "usr/bin/prosody")).Replace("'/usr/lib/prosody", $"'{Root}/usr/lib/prosody"));
        Start();
    }

    public static bool IsInstalled => File.Exists(Path.Combine(Root, "usr/bin/lua5.4"));

    public int Port { get; }

    string ConfigFile => Path.Combine(folder.Path, "prosody.cfg.lua");
    string StartFile => Path.Combine(folder.Path, "prosody.lua");

    /// <summary>Starts the server. After a <see cref="Stop"/>, it still has all of its data.</summary>
    public void Start()
    {
        string libraries = Directory.GetDirectories(Path.Combine(Root, "usr/lib"), "*-linux-*")[0]; // x86_64-linux-gnu on most machines
        string scripts = Path.Combine(Root, "usr/share/lua/5.4");
        var start = new ProcessStartInfo(Path.Combine(Root, "usr/bin/lua5.4"), [StartFile, "--config", ConfigFile, "-F"])
        {
            RedirectStandardOutput = true,
            RedirectStandardError = true,
            Environment =
            {
                ["LD_LIBRARY_PATH"] = $"{libraries}:{Path.Combine(Root, "lib", Path.GetFileName(libraries))}",
                ["LUA_PATH"] = $"{scripts}/?.lua;{scripts}/?/init.lua;;",
                ["LUA_CPATH"] = $"{libraries}/lua/5.4/?.so;;",
            },
        };
        process = Process.Start(start)!;
        process.OutputDataReceived += Hear;
        process.ErrorDataReceived += Hear;
        process.BeginOutputReadLine();
        process.BeginErrorReadLine();
        for (int tries = 0; !IsListening(); tries++)
        {
            if (process.HasExited || tries > 300)
                throw new InvalidOperationException($"The chat server didn't start.\n{string.Join('\n', said)}");
            Thread.Sleep(50);
        }
    }

    public void Stop()
    {
        process.Kill();
        process.WaitForExit();
        process.Dispose();
    }

    public void Dispose()
    {
        Stop();
        folder.Dispose();
    }

    bool IsListening()
    {
        try
        {
            using var client = new TcpClient("127.0.0.1", Port);
            return true;
        }
        catch (SocketException)
        {
            return false;
        }
    }

    void Hear(object _, DataReceivedEventArgs line) => said.Enqueue(line.Data);

    static string Escaped(string name) =>
        string.Concat(name.Select(sign => char.IsAsciiLetterOrDigit(sign) ? $"{sign}" : $"%{(int)sign:x2}"));

    string Config(string? certificate) => $$"""
        run_as_root = true
        data_path = "{{folder.Path}}/data"
        log = { info = "*console" }
        pidfile = "{{folder.Path}}/pid"
        interfaces = { "127.0.0.1" }
        c2s_ports = { {{Port}} }
        modules_enabled = { "roster", "saslauth", "{{(certificate == null ? "" : "tls")}}", "disco", "ping", "mam", "privacy_lists" }
        modules_disabled = { "s2s", "posix" }
        plugin_paths = {
            "{{Root}}/usr/lib/prosody/prosody-modules", "{{Root}}/usr/share/prosody-modules", "{{Root}}/usr/lib/prosody/modules"
        }
        authentication = "internal_plain"
        c2s_require_encryption = {{(certificate == null ? "false" : "true")}}
        allow_unencrypted_plain_auth = true
        {{(certificate == null ? "" : $"ssl = {{ key = \"{certificate}\"; certificate = \"{certificate}\" }}")}}

        VirtualHost "{{Domain}}"

        Component "muc.{{Domain}}" "muc"
            modules_enabled = { "muc_mam" }
            muc_room_locking = false
            muc_room_default_persistent = true
            muc_log_by_default = true
        """;
}
