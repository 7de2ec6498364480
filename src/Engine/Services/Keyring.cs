/*
 * Reads, writes and removes named secrets through libsecret, called directly as a native library.
 * Find builds an instance only on Linux, and only where the libraries load. Each operation goes
 * through With, which first checks IsOpen, then builds a native table of labels, hands it to the
 * call and frees it afterwards. Native errors aren't fetched: a failure shows only as a null, zero
 * or false result.
 */
using System.Runtime.InteropServices;

namespace Vela.Engine;

/// <summary>
/// The keyring of a Linux desktop, through its secret service. One that is locked, or was never made, counts as none: the
/// desktop would ask the player for a password of its own, and the game would stand still meanwhile.
/// </summary>
sealed partial class Keyring : ISecretStore
{
    const string Glib = "libglib-2.0.so.0", Objects = "libgobject-2.0.so.0", Secrets = "libsecret-1.so.0";

    /// <summary>
    /// Addresses of GLib's own string functions. With them a table compares keys by their text;
    /// without them it would compare pointers, and "name" in another piece of memory would not
    /// match.
    /// </summary>
    readonly nint _hashText, _equalText;

    Keyring(nint glib) => (_hashText, _equalText) = (NativeLibrary.GetExport(glib, "g_str_hash"), NativeLibrary.GetExport(glib, "g_str_equal"));

    /// <summary>Nothing where the libraries are missing. Without a running service, nothing is remembered either.</summary>
    public static Keyring? Find() =>
        OperatingSystem.IsLinux() && NativeLibrary.TryLoad(Secrets, out _) && NativeLibrary.TryLoad(Glib, out var glib) ? new(glib) : null;

    public string? Get(string name) => With(name, static labels =>
    {
        // Zero when no entry matches; it then passes through the next two lines and comes out as
        // null.
        var secret = secret_password_lookupv_sync(0, labels, 0, 0);
        // Copies the text into a managed string, so it must come before the native memory is
        // freed.
        var text = Marshal.PtrToStringUTF8(secret);
        secret_password_free(secret);
        return text;
    });

    /// <summary>
    /// A null collection means the default one, the same that IsOpen looks at. A closed keyring
    /// gives false through With's default.
    /// </summary>
    public bool Set(string name, string secret) =>
        With(name, labels => secret_password_storev_sync(0, labels, null, $"Vela: {name}", secret, 0, 0) != 0);

    public void Delete(string name) => With(name, static labels => secret_password_clearv_sync(0, labels, 0, 0));

    static bool IsOpen
    {
        get
        {
            var service = secret_service_get_sync(0, 0, 0);
            if (service == 0)
                return false;
            // Zero when no collection carries the "default" alias, which counts as not open.
            var usual = secret_collection_for_alias_sync(service, "default", 0, 0, 0);
            var isOpen = usual != 0 && secret_collection_get_locked(usual) == 0;
            if (usual != 0)
                g_object_unref(usual);
            // Both objects come with a reference that the caller owns; without the unrefs, every
            // Get, Set and Delete would leak them.
            g_object_unref(service);
            return isOpen;
        }
    }

    /// <summary>Calls with the labels by which an entry is found again.</summary>
    T? With<T>(string name, Func<nint, T> act)
    {
        // Asked anew each time, as the keyring may be locked between two calls. Nothing has been
        // allocated yet, so leaving here needs no clean-up.
        if (!IsOpen)
            return default;
        // Key and value in turn: application=Vela, name=<name>. Entries already stored are found
        // only by these same labels.
        string[] texts = ["application", "Vela", "name", name];
        var memory = Array.ConvertAll(texts, Marshal.StringToCoTaskMemUTF8);
        var labels = g_hash_table_new(_hashText, _equalText);
        try
        {
            g_hash_table_insert(labels, memory[0], memory[1]);
            g_hash_table_insert(labels, memory[2], memory[3]);
            return act(labels);
        }
        finally
        {
            // The table holds bare pointers into memory and frees none of them, so it goes first
            // and the strings after it.
            g_hash_table_unref(labels);
            Array.ForEach(memory, Marshal.FreeCoTaskMem);
        }
    }

    [LibraryImport(Glib)] private static partial nint g_hash_table_new(nint hash, nint equal);
    [LibraryImport(Glib)] private static partial int g_hash_table_insert(nint table, nint key, nint value);
    [LibraryImport(Glib)] private static partial void g_hash_table_unref(nint table);
    [LibraryImport(Objects)] private static partial void g_object_unref(nint o);
    [LibraryImport(Secrets)] private static partial nint secret_service_get_sync(int load, nint cancel, nint error);
    [LibraryImport(Secrets, StringMarshalling = StringMarshalling.Utf8)]
    private static partial nint secret_collection_for_alias_sync(nint service, string alias, int load, nint cancel, nint error);
    [LibraryImport(Secrets)] private static partial int secret_collection_get_locked(nint collection);
    [LibraryImport(Secrets)] private static partial nint secret_password_lookupv_sync(nint schema, nint labels, nint cancel, nint error);
    [LibraryImport(Secrets, StringMarshalling = StringMarshalling.Utf8)]
    private static partial int secret_password_storev_sync(nint schema, nint labels, string? collection, string title, string secret, nint cancel, nint error);
    [LibraryImport(Secrets)] private static partial int secret_password_clearv_sync(nint schema, nint labels, nint cancel, nint error);
    [LibraryImport(Secrets)] private static partial void secret_password_free(nint secret);
}
