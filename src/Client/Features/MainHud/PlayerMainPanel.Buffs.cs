/*
 * Shows the timed effects on the role as two groups of icons, buffs and debuffs. InitBuffEffect
 * makes a BuffStrip for each, and AddBuff and DelBuff pick the strip by the effect's row. A new
 * effect only joins the strip's waiting list; BuffRefreshUpdate later calls Fill, which takes
 * icons from the pool while places are free. Each BuffEffectItem then keeps its own count-down
 * until its icon goes back to the pool. Before InitBuffEffect and after UnInitBuffEffect there are
 * no strips, and adding or removing does nothing.
 */
namespace Vela.Client;

public partial class PlayerMainPanel // what works on the role, each with its time
{
    const int MostOfKind = 3;

    BuffStrip? _buffs, _debuffs;

    /// <summary>Large words leave their times readable.</summary>
    internal static bool ShowsBuffs => UIManager.GetPanelScript<PlayerMainPanel>() is { } panel && (panel._buffs is { IsEmpty: false } || panel._debuffs is { IsEmpty: false });

    partial void InitBuffEffect()
    {
        _buffs = new(this, uiLeftTop.Get<UICommonBind>("Buff")!, "Prefab_UIBuffItem");
        _debuffs = new(this, uiLeftTop.Get<UICommonBind>("Debuff")!, "Prefab_UIDebuffItem");
        // Only after both strips exist: before that StripOf gives null and the buffs would be
        // lost.
        DrawBuffs();
    }

    /// <summary>Those that ended between two scenes were told to nobody.</summary>
    partial void DrawBuffs()
    {
        // The loop below only adds, so without this an effect that has ended would keep its icon.
        ClearAllBuffEffect();
        foreach (var buff in Instance.Get<BuffDataView>()!.Buffs)
            AddBuff(buff);
    }

    partial void UnInitBuffEffect()
    {
        ClearAllBuffEffect();
        (_buffs, _debuffs) = (null, null);
    }

    public void ClearAllBuffEffect()
    {
        _buffs?.Clear();
        _debuffs?.Clear();
    }

    /// <summary>It begins, or begins anew.</summary>
    public void AddBuff(BuffDataViewObjectItem buff)
    {
        if (BuffClientData.GetTpl(buff.bufferID) is { IfShowOnUI: not 0 } row)
            StripOf(row)?.Add(buff, row);
    }

    public void DelBuff(BuffDataViewObjectItem buff)
    {
        if (BuffClientData.GetTpl(buff.bufferID) is { } row)
            StripOf(row)?.Remove(buff);
    }

    BuffStrip? StripOf(BuffClientTpl row) => row.BufAddType == 0 ? _buffs : _debuffs;

    partial void BuffRefreshUpdate()
    {
        if (!UtilTools.SynTimer)
            return; // nobody knows yet how much time is left
        _debuffs?.Fill();
        _buffs?.Fill();
    }

    /// <summary>Buffs or debuffs: the most urgent few show, the others wait.</summary>
    sealed class BuffStrip(PlayerMainPanel panel, UICommonBind template, string poolKey)
    {
        readonly List<(BuffDataViewObjectItem Buff, BuffClientTpl Row)> _waiting = [];
        readonly List<BuffEffectItem> _shown = [];

        public bool IsEmpty => _shown.Count == 0;

        public void Add(BuffDataViewObjectItem buff, BuffClientTpl row)
        {
            // One row has one icon: an effect that begins anew restarts its time and keeps its
            // place, without going through the waiting list.
            if (_shown.Find(item => item.Row == row) is { } shown)
            {
                shown.RefreshBuffEffect(buff.remianTime);
                return;
            }
            if (_waiting.Exists(other => other.Row == row))
                return;
            // Lower numbers come first and equals keep the order of arrival: with 1, 3, 3 waiting,
            // a 2 goes to index 1, while another 3 finds nothing larger (-1) and goes to the end.
            var after = _waiting.FindIndex(other => other.Row.Priority > row.Priority);
            _waiting.Insert(after < 0 ? _waiting.Count : after, (buff, row));
        }

        public void Remove(BuffDataViewObjectItem buff)
        {
            _waiting.RemoveAll(other => other.Buff == buff);
            if (_shown.Find(item => item.Row.ID == buff.bufferID) is not { } shown)
                return;
            _shown.Remove(shown);
            TakeOff(shown);
        }

        /// <summary>
        /// A shown icon isn't pushed out by a more urgent effect, which waits until one of the
        /// MostOfKind places is free.
        /// </summary>
        public void Fill()
        {
            while (_shown.Count < MostOfKind && _waiting.Count > 0)
            {
                var (buff, row) = _waiting[0];
                // Taken out before the pool is asked, so that an effect that gets no icon is
                // dropped and the loop still comes to an end.
                _waiting.RemoveAt(0);
                if (PoolManagerUtils.PopPrefab(poolKey, template.sceneObject) is not { } icon)
                    continue;
                icon.transform.SetParent(template.transform.parent, keepWorld: false);
                icon.transform.SetAsFirstSibling();
                icon.SetActive(true);
                var item = new BuffEffectItem(panel, icon.Get<UICommonBind>()!, row);
                item.RefreshBuffEffect(buff.remianTime);
                _shown.Add(item);
            }
        }

        void TakeOff(BuffEffectItem item)
        {
            item.StopBuffEffect();
            PoolManagerUtils.PushPrefab(poolKey, item.Icon);
        }

        public void Clear()
        {
            _waiting.Clear();
            // TakeOff leaves _shown alone, so the list can be walked here and emptied afterwards.
            _shown.ForEach(TakeOff);
            _shown.Clear();
        }
    }

    sealed class BuffEffectItem
    {
        /// <summary>Its name tells how strong it is.</summary>
        const string Marked = "buff_201102_01";

        readonly UICommonBind _icon;
        readonly string _timer;
        /// <summary>
        /// The whole time as of the last refresh, by which ShowTime divides what is left.
        /// </summary>
        float _seconds;

        public BuffEffectItem(PlayerMainPanel panel, UICommonBind names, BuffClientTpl row)
        {
            (_icon, Row, _timer) = (names, row, names.InstanceId + "BuffTimer");
            panel.BindIcon(names.Get<UIImage>("BuffIcon"), row.sIcon);
            names.Write("TextName", GetString(row.ID, StringType.BuffState));
            if (row.ID == Marked)
                BindPropManager.BindProp(PlayerMainPanel.Role, "StabberMark", RefreshSpecBuffLevel, FirstCall: true);
        }

        public BuffClientTpl Row { get; }
        public SceneObject Icon => _icon.sceneObject;

        public void RefreshBuffEffect(float seconds)
        {
            _seconds = seconds;
            TimerManager.CountDown(_timer, MathF.Round(seconds), ShowTime);
            if (seconds > 0)
            {
                ShowTime((int)MathF.Round(seconds));
                return;
            }
            _icon.Write("TextTime", ""); // it has no end
            _icon.Get<UIImage>("Jindu")!.fillAmount = 1;
        }

        void ShowTime(int left)
        {
            _icon.Write("TextTime", UtilTools.TimeFormatWithoutHour(Math.Max(left, 0)));
            // With 10 seconds in all and 4 left the bar stands at 0.4; the test keeps 0 from being
            // the divisor.
            _icon.Get<UIImage>("Jindu")!.fillAmount = _seconds > 0 ? left / _seconds : 0;
        }

        void RefreshSpecBuffLevel(IGameSceneObject? role)
        {
            var marks = 0;
            role?.QueryPropInt("StabberMark", ref marks);
            _icon.Write("TextName", $"{GetString(Row.ID, StringType.BuffState)}+{marks}");
        }

        /// <summary>
        /// Has to run when the icon goes back to the pool, or the timer and the binding would go on
        /// writing to an icon that may show another effect by then.
        /// </summary>
        public void StopBuffEffect()
        {
            TimerManager.Destroy(_timer);
            BindPropManager.UnBindProp(PlayerMainPanel.Role, "StabberMark", RefreshSpecBuffLevel);
        }
    }
}
