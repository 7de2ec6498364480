/*
 * Offers two prayers, each with its reward, the number left today and its price, and sends the
 * player's choice to the server. A click goes through Pay or Ask to MessageHandler.Wish; nothing
 * is counted here. The answer shows as a change in the role, which makes the panel draw again: a
 * count that has risen, or a free prayer that is gone, ends the request and plays the stars.
 * OnOpen calls Begin before the first Draw, so prayers made earlier don't sparkle. Prayer reads
 * Role without a check, so it may be drawn only while there is one.
 */
using static Vela.Client.MoneyRecordData;

namespace Vela.Client
{
    /// <summary>"Wishes": prayers for copper and for experience. They cost more with each of a day; one for copper is free again after a while.</summary>
    public sealed partial class PrayPanel : PanelLogic
    {
        const string Timer = "PrayTimer";

        /// <summary>One of the two.</summary>
        sealed class Prayer(PrayPanel panel, string part, C2SBlessMsg kind, int effect, VipRightType right)
        {
            /// <summary>Those of today, as shown last; -1 before that.</summary>
            int _made = -1;
            SceneObject? _stars;
            OneRequest _ask;

            public readonly UICommonBind Names = panel.Child<UICommonBind>(part);

            int Made => kind == C2SBlessMsg.C2S_BLESS_COPPER ? Role!.blessCopper : Role!.blessExp;
            /// <summary>
            /// Copper has a single row for everybody, while experience has one for each level, so
            /// its reward and price can change when the role rises.
            /// </summary>
            BlessBaseTpl? Row => kind == C2SBlessMsg.C2S_BLESS_COPPER
                ? TemplateManager.GetTemplateData<BlessCopperData>()?.GetTemplate(1) : TemplateManager.GetTemplateData<BlessExpData>()?.GetTemplate(Role!.mLevel);
            /// <summary>
            /// Without a row nothing is allowed, and Draw then shows the prayer as used up.
            /// </summary>
            int Allowed => Row is { } row ? PrayRules.Allowed(row, Role!.GetVipRightTimes(right)) : 0;
            int? Price => Row is { } row ? PrayRules.PriceAfter(row, Made) : null;

            /// <summary>
            /// With -1 the next Draw only takes note of the count.
            /// </summary>
            public void Begin() => _made = -1;

            public void Draw()
            {
                // From 2 to 3 is an answer; a count that falls back to 0 is not, and is just
                // noted.
                if (_made >= 0 && Made > _made)
                    ShowStars();
                _made = Made;
                Names.Write("Text _num", UtilTools.ConvertNumber(Row?.Reward ?? 0));
                Names.Write("Text_time_num", $"{Math.Max(Allowed - Made, 0)}/{Allowed}");
                // Three cases from here on: null when none is left, 0 when it is free, and
                // otherwise the gold it costs. Null > 0 is false, so the first two both hide the
                // price, but only null keeps the button from being ready.
                var price = Made < Allowed ? Price : null;
                // Each kind of gold is asked for the full price by itself.
                var canPay = price is { } gold && (UtilTools.CanPay($"{(int)CapitalType.CAPITAL_BIND_GOLD}:{gold}") || UtilTools.CanPay($"{(int)CapitalType.CAPITAL_GOLD}:{gold}"));
                Names.Write("Text_gold_num", price is null or 0 ? "" : canPay ? price.ToString()! : LabelTool.RedString(price.ToString()!));
                Names.Write("Wish", Local(price == 0 ? "PrayFree" : "PrayWish"));
                Names.Show("PriceIcon", price > 0);
                Names.Show("Text_gold_num", price > 0);
                Names.Get<Button>("PayPray")!.ShowReady(price is null ? Local("NoneLeftToday") : null);
            }

            /// <summary>Bound gold goes first.</summary>
            public void Pay()
            {
                if (Price is not { } price)
                    return;
                if (Role!.HaveEnoughGold(price))
                    Ask();
            }

            public void Ask()
            {
                // A second click sends nothing until ShowStars has ended the request.
                if (_ask.Begin())
                    MessageHandler.Wish((int)kind);
            }

            /// <summary>The server has answered.</summary>
            public void ShowStars()
            {
                _ask.End();
                // The old effect has to go first: _stars holds just one, and the new one would
                // take its place without the old being destroyed.
                HideStars();
                // The effect is handed over by a callback, so _stars is set there and not from a
                // result.
                UtilTools.InstantiateUIEffect(Names.Get<SceneObject>(effect.ToString()), effect, 1, Vector3.Zero, panel.UIFlag + 1, stars => _stars = stars);
            }

            public void HideStars()
            {
                UtilTools.DestroyEffect(_stars, 0);
                _stars = null;
            }
        }

        Prayer _copper = null!, _exp = null!;

        public override void OnInit()
        {
            base.OnInit();
            BindButton(Child<Button>("Btn_close"), HideSelf);
            _copper = new(this, "GoldPray", C2SBlessMsg.C2S_BLESS_COPPER, 34062, VipRightType.vip_right_bless_copper);
            _exp = new(this, "ExePray", C2SBlessMsg.C2S_BLESS_EXP, 34063, VipRightType.vip_right_bless_exp);
            BindButton(_copper.Names.Get<Button>("PayPray"), _copper.Pay);
            BindButton(_copper.Names.Get<Button>("FreePray"), _copper.Ask);
            BindButton(_exp.Names.Get<Button>("PayPray"), _exp.Pay);
        }

        public override void OnOpen(Args? showParams)
        {
            base.OnOpen(showParams);
            _copper.Begin();
            _exp.Begin();
            if (Role is not { } role)
                return;
            // Besides the counts, the level picks the experience row, the VIP level changes how
            // many are allowed, and money decides whether the price is red.
            Follow(Draw, role.ChangesOf("BlessCopper"), role.ChangesOf("BlessExp"), role.ChangesOf("Level"), role.ChangesOf("VipLevel"), role.moneyData, role.eventTimerRecordData);
            Listeners.Add(role.NewsOf("FreeTime"), () =>
            {
                if (!role.HasFreePrayer)
                    _copper.ShowStars(); // it was used just now
                ShowFree();
            });
            ShowFree();
            Draw();
            OpenWell(role);
        }

        protected override void OnLeave()
        {
            // The countdown would otherwise go on writing to a panel that has been left.
            TimerManager.Destroy(Timer);
            _copper.HideStars();
            _exp.HideStars();
        }

        void Draw()
        {
            _copper.Draw();
            _exp.Draw();
        }

        void ShowFree()
        {
            var isFree = Role!.HasFreePrayer;
            _copper.Names.Show("FreeView", isFree);
            _copper.Names.Show("PayView", !isFree);
            TimerManager.CountDown(Timer, UtilTools.GetRemainingTime(Role.freePrayerTime), left =>
            {
                // 3725 seconds are written as 1, 2 and 5. When the time is up, ShowFree is asked
                // for again, which swaps the two views.
                if (left > 0)
                    _copper.Names.Write("TextTime", Local("TimeFormat", left / 3600, left / 60 % 60, left % 60));
                else
                    DrawSoon(ShowFree);
            });
        }
    }

    public partial class CRoleObject // its prayers
    {
        /// <summary>Those of today.</summary>
        public int blessCopper, blessExp;
        /// <summary>From then on, in the server's seconds, one for copper costs nothing.</summary>
        public long freePrayerTime;

        public bool HasFreePrayer => UtilTools.GetRemainingTime(freePrayerTime) <= 0;
    }

    public static partial class MessageHandler
    {
        /// <param name="type">1 for copper, 2 for experience.</param>
        public static void Wish(int type) => GameCommand.SendCustom(CustomHeader.CLIENT_CUSTOMMSG_BLESS, [type]);
    }
}

namespace Vela.RedPoint
{
    /// <summary>A prayer costs nothing.</summary>
    public sealed class PrayRPNode : RoleRPNode
    {
        /// <summary>
        /// A prayer becomes free just by time passing, without any change of the role, so following
        /// FreeTime alone would leave the point dark.
        /// </summary>
        protected override IEnumerable<IChanging> Follows(CRoleObject role) => [role.ChangesOf("FreeTime"), UtilTools.CorrectionTime]; // the time is told each minute
        protected override bool IsRed(CRoleObject role) => role.HasFreePrayer;
    }
}
