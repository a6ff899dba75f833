using System.ComponentModel;
using System.Diagnostics;
using System.Runtime.InteropServices;

namespace Platform;

/// <summary>A running recording from the default microphone. The sound library can't record, so the system's own recorder does.</summary>
public sealed class Microphone : IDisposable
{
    /// <summary>Programs that write raw floats of one channel; the rate is appended to the last argument.</summary>
    static readonly string[][] Recorders =
    [
        ["parec", "--format=float32le", "--channels=1", "--latency-msec=50", "--rate="],
        ["arecord", "--quiet", "--file-type=raw", "--format=FLOAT_LE", "--channels=1", "--buffer-time=100000", "--rate="],
    ];

    readonly Process? recorder;
    readonly Task reading = Task.CompletedTask;

    Microphone() { }

    Microphone(Process recorder, float[] samples)
    {
        this.recorder = recorder;
        reading = Task.Run(() =>
        {
            var bytes = MemoryMarshal.AsBytes(samples.AsSpan());
            recorder.StandardOutput.BaseStream.ReadAtLeast(bytes, bytes.Length, throwOnEndOfStream: false);
            recorder.Kill();
        });
    }

    /// <summary>Speaks in place of the player, in tests.</summary>
    public static Action<float[]>? Stand { get; set; }

    /// <summary>Fills the samples from the front, until they are full or it is disposed. Null when there is no recorder.</summary>
    public static Microphone? Start(float[] samples, int rate)
    {
        if (Stand != null)
        {
            Stand(samples);
            return new Microphone();
        }

        foreach (string[] command in Recorders)
        {
            try
            {
                var start = new ProcessStartInfo(command[0], [.. command[1..^1], command[^1] + rate]) { RedirectStandardOutput = true };
                if (Process.Start(start) is { } process) return new Microphone(process, samples);
            }
            catch (Win32Exception)
            {
                // It isn't installed; the next one may be.
            }
        }
        return null;
    }

    public void Dispose()
    {
        recorder?.Kill();
        reading.Wait();
        recorder?.Dispose();
    }
}
