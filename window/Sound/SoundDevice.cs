using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;
using Raylib_cs;

namespace Engine.Window;

/// <summary>Plays the voices of an app on the machine's speakers. The library asks one function for the samples of the whole process, hence the static field.</summary>
sealed unsafe class SoundDevice : ISoundOutput, IDisposable
{
    static SoundDevice? s_open;

    readonly App _app = App.Current;
    readonly Mixer _mixer = new();
    readonly AudioStream _stream;

    SoundDevice()
    {
        s_open = this;
        _stream = Raylib.LoadAudioStream(Mixer.Rate, 32, 2);
        Raylib.SetAudioStreamCallback(_stream, &Fill);
        Raylib.PlayAudioStream(_stream);
    }

    /// <summary>Null, after a warning of the library, on a machine without a sound device.</summary>
    public static SoundDevice? Open()
    {
        if (OperatingSystem.IsLinux()) SilenceDriver();
        Raylib.InitAudioDevice();
        return Raylib.IsAudioDeviceReady() ? new() : null;
    }

    // The Linux driver writes thirty lines to the console when there is no sound card; the library's one warning says it all.
    static void SilenceDriver()
    {
        if (
            !NativeLibrary.TryLoad("libasound.so.2", out var driver)
            || !NativeLibrary.TryGetExport(driver, "snd_lib_error_set_handler", out var set)
        )
            return;
        ((delegate* unmanaged[Cdecl]<void*, int>)set)((delegate* unmanaged[Cdecl]<sbyte*, int, sbyte*, int, sbyte*, void>)&Ignore);
    }

    [UnmanagedCallersOnly(CallConvs = [typeof(CallConvCdecl)])]
    static void Ignore(sbyte* file, int line, sbyte* function, int error, sbyte* text) { }

    public void Start(Voice voice) => _mixer.Start(voice);

    [UnmanagedCallersOnly(CallConvs = [typeof(CallConvCdecl)])]
    static void Fill(void* samples, uint count)
    {
        var into = new Span<float>(samples, (int)count * 2);
        var device = s_open;
        try
        {
            if (device is null) into.Clear();
            else device._mixer.Read(into);
        }
        catch (Exception e)
        {
            // An error that left this method would end the program. So the game goes on in silence.
            s_open = null;
            into.Clear();
            device!._app.Fail(e, device);
        }
    }

    public void Dispose()
    {
        Raylib.UnloadAudioStream(_stream);
        s_open = null;
        Raylib.CloseAudioDevice();
    }
}
