namespace Vela.Client;

/// <summary>In which order players are listed: those who are there first.</summary>
public static class FriendOrder
{
    /// <param name="friends">The closest come first, otherwise those who were written with last.</param>
    public static void Sort(List<string> uids, CRoleObject role, bool friends) => Sort(uids,
        uid => role.searchPlayerInfoDicWithUID.GetValueOrDefault(uid)?.online ?? 0,
        uid => friends ? role.friendRecord.GetValue(uid)?.intimacyExp ?? 0 : ChatModule.recentFriendDic.GetValueOrDefault(uid)?.time ?? 0);

    public static void Sort(List<string> uids, Func<string, int> online, Func<string, long> then) => uids.Sort((one, other) =>
        online(other).CompareTo(online(one)) is not 0 and var there ? there
        : then(other).CompareTo(then(one)) is not 0 and var by ? by
        : string.CompareOrdinal(one, other));
}
