namespace Vela.ResMan;

/// <summary>A file to fetch: from where, to where, and how to know that it is the right one.</summary>
public interface IDownloadItem
{
    string getName();
    /// <summary>0 when nobody knows it: then only the size is checked.</summary>
    uint getCrc();
    long getSize();
    string getStoragePath();
    string getURL();
}
