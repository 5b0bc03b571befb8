using System.Net;
using Microsoft.AspNetCore.Builder;
using Microsoft.AspNetCore.Hosting;
using Microsoft.AspNetCore.Http;
using Microsoft.AspNetCore.Routing;
using Microsoft.Extensions.DependencyInjection;
using Microsoft.Extensions.FileProviders;

namespace Server;

/// <summary>Serves asset packages as plain files. Range requests let a client resume a download.</summary>
public sealed class AssetHost : IAsyncDisposable
{
    readonly WebApplication _web;

    AssetHost(WebApplication web) => _web = web;

    /// <summary>The base address that a client is given.</summary>
    public string Url => _web.Urls.First() + "/assets";

    /// <summary>Serves the files of a folder under a path of an existing web server.</summary>
    public static void Map(IEndpointRouteBuilder web, string folder, string path = "/assets")
    {
        // The provider refuses paths outside the folder.
        var files = new PhysicalFileProvider(Directory.CreateDirectory(folder).FullName);
        web.MapGet(path + "/{**file}", (string file) =>
            files.GetFileInfo(file) is { Exists: true, IsDirectory: false, PhysicalPath: { } found }
            ? Results.File(found, "application/octet-stream", enableRangeProcessing: true)
            : Results.NotFound());
    }

    /// <summary>Starts a separate server on a free port of this machine.</summary>
    public static async Task<AssetHost> Start(string folder, Action<IApplicationBuilder>? before = null)
    {
        var builder = WebApplication.CreateEmptyBuilder(new());
        builder.WebHost.UseKestrelCore().ConfigureKestrel(kestrel => kestrel.Listen(IPAddress.Loopback, 0));
        builder.Services.AddRoutingCore();
        var web = builder.Build();
        before?.Invoke(web);
        Map(web, folder);
        await web.StartAsync();
        return new(web);
    }

    public ValueTask DisposeAsync() => _web.DisposeAsync();
}
