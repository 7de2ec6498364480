namespace Vela.ResMan;

/// <summary>Notices a download that crawls: within its patience, in seconds, enough must come for the least pace.</summary>
sealed class DownloadPace(double patience)
{
    const int LeastBytesASecond = 1000;

    double _since;
    long _had;

    public void Begin(double now, long bytes) => (_since, _had) = (now, bytes);

    public bool Crawls(double now, long bytes)
    {
        if (bytes < _had || bytes - _had >= patience * LeastBytesASecond)
            Begin(now, bytes);
        return now - _since > patience;
    }
}
